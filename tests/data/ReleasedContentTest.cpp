// Players have a copy of the game's database, from the version that they installed first. All later changes
// must reach that copy.

#include "engine/app/DatabaseInstaller.h"
#include "engine/files/FileManager.h"
#include "host/Folders.h"
#include "tests/TestFolder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <set>

namespace Tessaro {
namespace {

// Slot 8 is the copy that gets updated, slot 9 the content built from a script. Both are closed
// after each round, since the next version uses the same two.
constexpr int kPlayers = 8, kFresh = 9;

void make(const std::string& path, const std::string& script) {
    // A failed ASSERT leaves only make(), so the script isn't run on a database that didn't open,
    // but the calling test goes on.
    ASSERT_TRUE(DatabaseManager::openDatabase(path, kFresh));
    EXPECT_TRUE(DatabaseManager::runScript(kFresh, "BEGIN TRANSACTION;" + script + ";COMMIT;").empty())
        << path;
}

// The columns and rows of each table, without the player's age.
std::map<std::string, std::set<std::string>> contentOf(int database) {
    std::map<std::string, std::set<std::string>> content;
    DatabaseIterator table(database, "SELECT name FROM sqlite_master WHERE type = 'table'");
    while (table.next()) {
        const std::string name = table.getStringAtIndex(0);
        DatabaseIterator row(database, "SELECT * FROM " + name);
        std::string text;
        for (int i = 0; i < row.getColumnCount(); ++i)
            text += row.getColumnName(i) + "|";
        // The column names go in as the first entry. So a table without rows still has an entry,
        // and a missing, renamed or moved column makes the sets differ.
        content[name].insert(text);
        // Since the rows end up in a set, their order in the table doesn't matter, and equal rows
        // count as one.
        while (row.next()) {
            text.clear();
            for (int i = 0; i < row.getColumnCount(); ++i)
                text += row.getStringAtIndex(i) + "|";
            // The bars match a whole value after the first column: 3|Age|12| is left out. The ages
            // differ on purpose.
            if (name != "Settings" || text.find("|Age|") == text.npos)
                content[name].insert(text);
        }
    }
    return content;
}

TEST(ReleasedContent, EveryVersionIsUpdatedToTheCurrentOne) {
    const std::string data = SOURCE_FOLDER "/content/Fluvo/Data/";
    const std::string today = *FileHelper::readFile(data + "odwin.db.sql");
    // The folders are shared by the whole test program, so they are put back at the end.
    const Host::Folders before = Host::folders();
    int versions = 0;
    for (const auto& released : std::filesystem::directory_iterator(SOURCE_FOLDER "/tests/data/released")) {
        SCOPED_TRACE("a player of " + released.path().stem().string());
        TestFolder folder;
        // The roots added below aren't removed between rounds. Names such as /Released1/ and
        // /Released2/ keep the files of two versions apart.
        const std::string shipped = "/Released" + std::to_string(++versions) + "/";
        std::filesystem::create_directories(folder.path + shipped);
        std::filesystem::copy(data + "UpdateScripts", folder.path + shipped + "UpdateScripts");
        Host::folders().library = folder.path;
        FileManager::getInstancePtr()->addFileSystemRoot(folder.path, 9);
        make(folder.write("odwin.db", ""), *FileHelper::readFile(released.path()));
        // This must happen before the next make(), which opens today's content in the same slot.
        DatabaseManager::executeQuery(kFresh, "UPDATE Settings SET Value = 12 WHERE Name = 'Age'");
        make(folder.write(shipped.substr(1) + "odwin.db", ""), today);

        EXPECT_TRUE(DatabaseInstaller(kPlayers, shipped, "odwin.db").update().empty());
        const auto fresh = contentOf(kFresh), players = contentOf(kPlayers);
        // A table that the player lacks is compared as an empty set. That always fails, because a
        // fresh table has at least its column names.
        for (const auto& [table, rows] : fresh)
            EXPECT_EQ(players.contains(table) ? players.at(table) : std::set<std::string>{}, rows) << table;
        // The loop above doesn't notice tables that only the player has.
        EXPECT_EQ(players.size(), fresh.size());
        DatabaseIterator age(kPlayers, "SELECT Value FROM Settings WHERE Name = 'Age'");
        EXPECT_TRUE(age.next() && age.getIntAtIndex(0) == 12);
        DatabaseManager::closeDatabase(kPlayers);
        DatabaseManager::closeDatabase(kFresh);
    }
    // Without this, an empty folder would pass, because the loop would check nothing.
    EXPECT_GE(versions, 4);
    Host::folders() = before;
}

}
}
