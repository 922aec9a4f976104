// Makes every test fail that asks for a misspelt column.

#include "tests/TestTables.h"

namespace Tessaro {
namespace {

// ADD_FAILURE doesn't stop the test, so one run can report several misspelt columns.
void fail(const std::string& table, const std::string& column) {
    ADD_FAILURE() << table << " has no column " << column;
}

// Set while the program's globals are initialised, so it is in place before the first test runs.
[[maybe_unused]] const auto sBefore = setUnknownColumnHandler(fail);

TEST(UnknownColumn, IsReportedAndReadsAsEmpty) {
    // Static, so that the handler can use it without a capture.
    static std::string sTold;
    setUnknownColumnHandler(
        [](const std::string& table, const std::string& column) { sTold += table + "." + column + " "; });
    TestTables tables;
    for (const char* name : {"LevelOrder", "LevelOrdre"})
        tables->getLevelInfoRow("s_side_trip").getColumn(name) = 2;
    for (const char* name : {"Completed", "Complete"})
        EXPECT_FALSE(tables->getLevelProgressRow("s_side_trip").getColumn(name).asBool());
    EXPECT_EQ(sTold, "LevelInfo.LevelOrdre LevelInfo.Complete ");
    EXPECT_TRUE(tables->getLevelInfoRow("s_side_trip").save()) << "the misspelt column isn't written";
    // Later tests need the strict handler again.
    setUnknownColumnHandler(fail);
}

}
}
