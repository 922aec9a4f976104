/*
 * Tests the way from SQL text to rows that can be changed: DatabaseManager runs scripts and single
 * statements, DatabaseIterator reads results, and DataTable keeps rows in memory and writes them
 * back on save(). The fixtures open a fresh database in memory for each test, so nothing is left
 * over between them. Changes made behind a DataTable's back reach it through reloadDatabaseRows().
 * A last test fixes the numbers that AssetManager gives to paths.
 */
#include "engine/data/AssetManager.h"
#include "engine/data/DataTable.h"
#include "engine/data/DatabaseManager.h"
#include "tests/TestFolder.h"

#include <gtest/gtest.h>

namespace Tessaro {
namespace {

constexpr int kDatabase = 7;

struct Databases : testing::Test {
    Databases() { DatabaseManager::openDatabase(":memory:", kDatabase); }
    ~Databases() override { DatabaseManager::closeDatabase(kDatabase); }

    // Joins the first column of the result, with a semicolon after each value, so that one
    // comparison covers values, number and order of the rows. No rows give an empty string.
    static std::string column(const std::string& sql, const SqlValues& values = {}) {
        std::string all;
        for (DatabaseIterator row(kDatabase, sql, values); row.next();)
            all += row.getStringAtIndex(0) + ";";
        return all;
    }
};

TEST_F(Databases, ScriptsStopAtAFailureUnlessToldToGoOn) {
    // The empty statement between the two semicolons must not count as a failure, and neither must
    // the END when the script runs to its last statement. Only the insert into the missing table X
    // may be reported.
    const char* script =
        "CREATE TABLE T(a);;INSERT INTO T VALUES(1);INSERT INTO X VALUES(1);INSERT INTO T VALUES(2);END";
    std::vector<FailedStatement> failed = DatabaseManager::runScript(kDatabase, script);
    ASSERT_EQ(failed.size(), 1u);
    EXPECT_EQ(failed[0].statement, "INSERT INTO X VALUES(1)");
    EXPECT_EQ(failed[0].error, "no such table: X");
    // What ran before the failure stays: the 1 is there, the 2 was never reached.
    EXPECT_EQ(column("SELECT a FROM T"), "1;");
    // The script creates T itself, so a table left from the first run would add a second failure.
    DatabaseManager::executeQuery(kDatabase, "DROP TABLE T");
    EXPECT_EQ(DatabaseManager::runScript(kDatabase, script, true).size(), 1u);
    EXPECT_EQ(column("SELECT a FROM T"), "1;2;");
}

TEST_F(Databases, ASemicolonInATextDoesNotEndAStatement) {
    // Semicolons and quotes stand in both kinds of comment and both kinds of quotes. The first
    // value is x;y'z; with its doubled quote read as one, and column() adds one more semicolon,
    // hence the two in a row below. SQLite takes "b;" as a text because no column has that name.
    const char* script = "CREATE TABLE T(a); -- it's one; really\n"
                         "INSERT INTO T VALUES('x;y''z;'); /* ; ' */ INSERT INTO T VALUES(\"b;\")";
    EXPECT_TRUE(DatabaseManager::runScript(kDatabase, script).empty());
    EXPECT_EQ(column("SELECT a FROM T"), "x;y'z;;b;;");
    const std::string nasty = "'; DROP TABLE T; --";
    EXPECT_TRUE(DatabaseManager::executeQuery(kDatabase, "INSERT INTO T VALUES(?)", {nasty}));
    EXPECT_EQ(column("SELECT a FROM T WHERE a = ?", {nasty}), nasty + ";");
}

TEST_F(Databases, ReturnNothingWithoutADatabaseOrWithABadStatement) {
    EXPECT_FALSE(DatabaseManager::executeQuery(99, "CREATE TABLE T(a)"));
    EXPECT_FALSE(DatabaseManager::executeQuery(kDatabase, "CREATE TABLE"));
    // A statement that returns a row isn't a success here; results are read with DatabaseIterator.
    EXPECT_FALSE(DatabaseManager::executeQuery(kDatabase, "SELECT 1"));
    DatabaseIterator nothing(99, "SELECT 1");
    EXPECT_FALSE(nothing.next());
    // An iterator without a row answers -1 for a number.
    EXPECT_EQ(nothing.getIntAtIndex(0), -1);
    TestFolder folder;
    // Opening doesn't create a missing file. The number is already in use, so this also tries to
    // replace an open database.
    EXPECT_FALSE(DatabaseManager::openDatabase(folder.path + "/missing.db", kDatabase));
    // The old database stays open.
    EXPECT_TRUE(DatabaseManager::executeQuery(kDatabase, "CREATE TABLE T(a)"));
}

struct Rows : Databases {
    // The base class has opened the database by now. The rows are in order neither by ID nor by
    // name, so a list that merely keeps the order of insertion fails the tests.
    Rows() {
        DatabaseManager::runScript(kDatabase,
                                   "CREATE TABLE Ducks(ID INTEGER, Name TEXT, Weight REAL, Wet INTEGER);"
                                   "INSERT INTO Ducks VALUES(10,'b',1.5,0),(1,'a',2.5,1),(2,'ab',0.5,1);");
    }
    // SQLite counts the rows written since the connection was opened. Comparing two readings shows
    // whether a save really wrote something.
    static int changes() {
        DatabaseIterator count(kDatabase, "SELECT total_changes()");
        return count.next() ? count.getIntAtIndex(0) : -1;
    }
    static std::string names(const std::vector<DataTableRow*>& rows) {
        std::string names;
        for (DataTableRow* row : rows)
            names += row->getColumn("Name").asString() + " ";
        return names;
    }
};

TEST_F(Rows, AreMadeChangedAndFoundAgain) {
    DataTable table({"Ducks", "Name", kDatabase});
    // The apostrophe in the key would end a quoted text in SQL, so the row can be saved and found
    // only if the key is bound or escaped.
    DataTableRow& row = table.getRow("O'Brien");
    EXPECT_TRUE(row.isNew());
    row.getColumn("Weight").setValue(0.25f);
    EXPECT_TRUE(row.save());
    EXPECT_EQ(column("SELECT Name || Weight FROM Ducks WHERE Name = ?", {"O'Brien"}), "O'Brien0.25;");

    DataTable again({"Ducks", "Name", kDatabase});
    EXPECT_FALSE(again.getRow("O'Brien").isNew());
    // Asking twice gives the same object, so changes made through one reference are seen through
    // the other.
    EXPECT_EQ(&again.getRow("O'Brien"), &again.getRow("O'Brien"));
    int before = changes();
    EXPECT_TRUE(again.getRow("O'Brien").save());
    EXPECT_EQ(changes(), before);   // nothing had changed
    // An empty Property is stored as an empty text, not as NULL, which the comparison below
    // wouldn't find. The row is still reached by its old key "a" after its name has changed.
    again.getRow("a").getColumn("Name") = Property();
    again.getRow("a").save();
    EXPECT_EQ(column("SELECT COUNT(*) FROM Ducks WHERE Name = ''"), "1;");
}

TEST_F(Rows, AFailedSaveIsTriedAgain) {
    DataTable table({"Ducks", "Name", kDatabase});
    DataTableRow& row = table.getRow("a");
    // The change must stay marked as unsaved when save() fails. Otherwise the second save() would
    // have nothing to write, and the weight would remain 2.5.
    row.getColumn("Weight").setValue(9.0f);
    DatabaseManager::executeQuery(kDatabase, "ALTER TABLE Ducks RENAME TO Geese");
    EXPECT_FALSE(row.save());
    DatabaseManager::executeQuery(kDatabase, "ALTER TABLE Geese RENAME TO Ducks");
    EXPECT_TRUE(row.save());
    EXPECT_EQ(column("SELECT Weight FROM Ducks WHERE Name = 'a'"), "9.0;");
}

TEST_F(Rows, AreListedByKeyAsTextOrByAColumn) {
    DataTable table({"Ducks", "ID", kDatabase});
    EXPECT_EQ(names(table.getRows()), "a b ab ");   // the keys as text: 1, 10, 2
    // By a column the order is that of the numbers: 1, 2, 10.
    EXPECT_EQ(names(table.getRowsBy("ID")), "a ab b ");
    table.getRow(2).remove();
    EXPECT_EQ(names(table.getRows()), "a b ");
}

TEST_F(Rows, OfContentFollowTheDatabase) {
    DataTable table({"Ducks", "Name", kDatabase});
    EXPECT_TRUE(table.getRow("nobody").isNew());
    EXPECT_EQ(names(table.getRows()), "a ab b ") << "asking for a row doesn't add it";
    // This reference is held across the reload. The row's object must survive although its
    // database row is gone; it then counts as new and has empty columns.
    DataTableRow& row = table.getRow("ab");
    EXPECT_EQ(row.getColumn("Weight").asFloat(), 0.5f);
    DatabaseManager::executeQuery(kDatabase, "DELETE FROM Ducks WHERE Name = 'ab'");
    table.reloadDatabaseRows();
    EXPECT_TRUE(row.isNew());
    EXPECT_EQ(row.getColumn("Weight").asString(), "");
    EXPECT_EQ(names(table.getRows()), "a b ");
}

TEST(AssetManager, NumbersAreTheHashOfThePath) {
    // These are checked while compiling, so a change of the calculation stops the build. Numbers
    // already stored elsewhere would no longer fit their paths.
    static_assert(AssetManager::idOf("") == 0);
    static_assert(AssetManager::idOf("a") == 0xA9747C7D);
    static_assert(AssetManager::idOf("abcd") == 0xCA67932A);
    static_assert(AssetManager::idOf("/Fluvo/Animations/MainMenu_PROP_Bubble-P_ani.bin") == 32924438);
    AssetManager::addAsset("/offline.html");
    // A number can't be turned back into its path by calculation; only paths that were added are
    // found, others give an empty string.
    EXPECT_EQ(AssetManager::getPathForId(AssetManager::idOf("/offline.html")), "/offline.html");
    EXPECT_EQ(AssetManager::getPathForId(5), "");
}

}
}
