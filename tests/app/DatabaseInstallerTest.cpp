/*
 * Runs DatabaseInstaller and ArchiveDescription on real files in a temporary folder that serves as
 * bundle, library and caches. The fixture ships a database of version 7; a test may add an older
 * or broken copy and update scripts, then calls the installer and reads the result through the
 * connection it has opened. Host::folders() and the roots of FileManager are shared between tests,
 * so the folders are restored afterwards and the shipped files lie under a path that differs from
 * test to test.
 */
#include "engine/app/DatabaseInstaller.h"
#include "engine/app/ArchiveDescription.h"
#include "engine/files/FileHelper.h"
#include "engine/files/FileManager.h"
#include "host/Folders.h"
#include "tests/Hush.h"
#include "tests/TestFolder.h"
#include "tests/TestZip.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace Tessaro {
namespace {

// The key the installer opens its database under. Test files are built under key 9, so making one
// leaves this connection alone.
constexpr int kDatabase = 8;

// The game ships version 7 of a database, and the player has no copy of it yet.
struct Installation : testing::Test {
    Installation() {
        Host::folders().library = folder.path + "/library";
        Host::folders().caches = folder.path + "/caches";
        static int sCount = 0;
        // The roots added to the FileManager aren't taken away here, so a counter gives the tests
        // paths such as /Installation1/ and /Installation2/, and the bundle of an earlier test
        // can't answer for this one.
        data = "/Installation" + std::to_string(++sCount) + "/";
        FileManager::getInstancePtr()->addFileSystemRoot(folder.path + "/bundle", 9);
        ship(7);
    }
    ~Installation() override {
        // The connection is closed before the members are destroyed, the folder with the database
        // file among them.
        DatabaseManager::closeDatabase(kDatabase);
        Host::folders() = before;
    }

    static std::string make(const std::string& path, int version) {
        DatabaseManager::openDatabase(path, 9);
        std::string number = std::to_string(version);
        EXPECT_TRUE(
            DatabaseManager::runScript(9, "CREATE TABLE Settings(Name TEXT, Value); CREATE TABLE Steps(n);"
                                          "INSERT INTO Settings VALUES('DatabaseVersion', " +
                                              number + "), ('Age', -1);")
                .empty());
        DatabaseManager::closeDatabase(9);
        return path;
    }
    // The empty file is a valid start, since SQLite takes a file of no length for a new database.
    void ship(int version) { make(folder.write("bundle" + data + "test.db", ""), version); }
    void install(int version) { make(folder.write("library/test.db", ""), version); }
    void script(int from, const std::string& sql) {
        std::string step = std::to_string(from) + "_" + std::to_string(from + 1);
        // A script raises the version in its last statement: script(5, ...) writes
        // update_db_5_6.sql, which ends by setting 6.
        folder.write("bundle" + data + "UpdateScripts/update_db_" + step + ".sql",
                     sql + ";UPDATE Settings SET Value = " + std::to_string(from + 1) +
                         " WHERE Name = 'DatabaseVersion'");
    }
    static std::string first(const std::string& sql) {
        DatabaseIterator row(kDatabase, sql);
        return row.next() ? row.getStringAtIndex(0) : "none";
    }

    const Host::Folders before = Host::folders();
    TestFolder folder;
    std::string data;
};

TEST_F(Installation, ADownloadThatWasCutOffIsIgnored) {
    const Hush hush;
    const std::string whole = *FileHelper::readFile(folder.path + "/bundle" + data + "test.db");
    FileManager::getInstancePtr()->addFileSystemRoot(folder.path + "/downloads", 1);
    // Two kinds of damage: an empty file opens as a database without tables, while the first half
    // has a good header but lacks pages.
    for (const std::size_t length : {std::size_t(0), whole.size() / 2}) {
        folder.write("downloads" + data + "test.db", whole.substr(0, length));
        DatabaseInstaller installer(kDatabase, data, "test.db");
        EXPECT_TRUE(installer.replace());
        EXPECT_EQ(installer.getInstalledVersion(), 7);
        // With the copy gone, update() has to find a source again while the broken download is
        // still there.
        std::filesystem::remove(folder.path + "/library/test.db");
        installer.update();
        EXPECT_EQ(installer.getInstalledVersion(), 7);
    }
}

TEST_F(Installation, CopiesWhatIsMissingAndChangesNothingTheSecondTime) {
    DatabaseInstaller installer(kDatabase, data, "test.db");
    EXPECT_TRUE(installer.update().empty());
    EXPECT_EQ(first("SELECT Value FROM Settings"), "7");
    // This change marks the copy: if the second update() copied the shipped file again, Age would
    // be back at -1.
    DatabaseManager::executeQuery(kDatabase, "UPDATE Settings SET Value = 12 WHERE Name = 'Age'");
    std::string file = *FileHelper::readFile(folder.path + "/library/test.db");
    EXPECT_TRUE(installer.update().empty());
    EXPECT_EQ(*FileHelper::readFile(folder.path + "/library/test.db"), file);
    EXPECT_EQ(first("SELECT Value FROM Settings WHERE Name = 'Age'"), "12");
}

TEST_F(Installation, UpdatesTheCopyAndKeepsThePlayersRows) {
    install(5);
    // The last two statements fail because the column and the table exist already. The update must
    // still report nothing and go on, so a step may meet a change that was made before.
    script(5,
           "INSERT INTO Steps VALUES(5); ALTER TABLE Settings ADD COLUMN Name TEXT; CREATE TABLE Steps(n)");
    script(6, "INSERT INTO Steps VALUES(6)");
    DatabaseInstaller installer(kDatabase, data, "test.db");
    installer.open();
    DatabaseManager::executeQuery(kDatabase, "UPDATE Settings SET Value = 12 WHERE Name = 'Age'");
    EXPECT_TRUE(installer.update().empty());
    EXPECT_EQ(installer.getInstalledVersion(), 7);
    EXPECT_EQ(first("SELECT GROUP_CONCAT(n) FROM Steps"), "5,6");
    EXPECT_EQ(first("SELECT Value FROM Settings WHERE Name = 'Age'"), "12");
}

TEST_F(Installation, AFailedStepLeavesTheVersionBeforeIt) {
    install(5);
    script(5, "INSERT INTO Steps VALUES(5)");
    script(6, "INSERT INTO Steps VALUES(6); INSERT INTO Nowhere VALUES(1)");
    DatabaseInstaller installer(kDatabase, data, "test.db");
    // The second start begins at version 6 and tries the failed step again. Steps still holds just
    // 5: the 6 inserted before the error was undone, and the step from 5 wasn't repeated.
    for (int start = 0; start < 2; ++start) {
        std::vector<FailedStatement> failed = installer.update();
        ASSERT_EQ(failed.size(), 1u);
        EXPECT_EQ(failed[0].error, "no such table: Nowhere");
        EXPECT_EQ(installer.getInstalledVersion(), 6);
        EXPECT_EQ(first("SELECT GROUP_CONCAT(n) FROM Steps"), "5");
    }
}

TEST_F(Installation, ReplacesACopyThatCantBeRead) {
    folder.write("library/test.db", "no database at all, but long enough to look like one");
    DatabaseInstaller installer(kDatabase, data, "test.db");
    installer.update();
    EXPECT_EQ(installer.getInstalledVersion(), 7);

    std::string bytes = *FileHelper::readFile(folder.path + "/library/test.db");
    // The first two pages of 4096 bytes are kept and the rest, with the table Steps, is ruined. A
    // check of the version alone would find 7 and keep this copy; the count of 0 shows that it was
    // replaced.
    std::fill(bytes.begin() + 2 * 4096, bytes.end(), 'x');   // its version can still be read
    folder.write("library/test.db", bytes);
    installer.update();
    EXPECT_EQ(first("SELECT COUNT(*) FROM Steps"), "0");
}

TEST_F(Installation, IsOpenedInMemoryIfTheCopyCantBeWritten) {
    // The library lies below a plain file, so no folder can be made there, whatever rights the
    // user has.
    Host::folders().library = folder.write("file", "") + "/library";
    DatabaseInstaller installer(kDatabase, data, "test.db");
    installer.update();
    EXPECT_EQ(first("SELECT Value FROM Settings"), "7");
    EXPECT_TRUE(DatabaseManager::executeQuery(kDatabase, "INSERT INTO Steps VALUES(1)"));
}

TEST_F(Installation, DescriptionsOpenArchivesUntilAnotherTakesTheName) {
    const std::string library = folder.path + "/library";
    writeZip(library + "/packs/old.zip", {{"packs/Textures/leaf.png", "old"}});
    writeZip(library + "/packs/new.zip", {{"packs/Textures/leaf.png", "new"}});
    const auto follow = [&](const std::string& archive) {
        ArchiveDescription::follow("<ArchiveDescription><Files><ZipFiles><ZipFile fileHandlerName='pack' " +
                                       archive + "/></ZipFiles></Files></ArchiveDescription>",
                                   library);
        return FileManager::getInstancePtr()->readFile("/leaf.png").bytes;
    };
    // The archives take turns under the one name 'pack'. After a path that leads out of the
    // library, or no path at all, there is nothing to read, so the archive before it no longer
    // answers either.
    EXPECT_EQ(follow("path='packs/old.zip'"), "old");
    EXPECT_EQ(follow("path='packs/new.zip'"), "new");
    EXPECT_EQ(follow("path='../outside.zip'"), "");
    EXPECT_EQ(follow("path='packs/old.zip'"), "old");
    EXPECT_EQ(follow(""), "");
}

TEST_F(Installation, DescriptionsMayHoldSeveralGroupsOfAKind) {
    // The connection outlives this temporary installer, and the scripts below reach it by
    // databaseKey 8.
    DatabaseInstaller(kDatabase, data, "test.db").update();
    std::string groups;
    for (const char* step : {"1", "2"}) {
        folder.write("library/" + std::string(step) + ".sql",
                     "INSERT INTO Steps VALUES(" + std::string(step) + ")");
        // Each script gets a group of its own; a reader that stopped after the first group would
        // give 1 instead of 1,2.
        groups += "<SQLScripts><Script databaseKey='8' path='" + folder.path + "/library/" + step +
                  ".sql'/></SQLScripts>";
    }
    FileManager::getInstancePtr()->addFileSystemRoot(folder.path + "/library", 9);
    EXPECT_TRUE(ArchiveDescription::follow(
        "<ArchiveDescription><Files>" + groups + "</Files></ArchiveDescription>", folder.path + "/library"));
    EXPECT_EQ(first("SELECT GROUP_CONCAT(n) FROM Steps"), "1,2");
}

TEST_F(Installation, DescriptionsDeleteOnlyOldFilesOfThePlayer) {
    std::string outside = folder.write("outside.txt", "");
    for (const char* name : {"a.zip", "b.zip", "c.zip"})
        folder.write(std::string("library/packs/") + name, "");
    folder.write("library/packs/a.ver", "<Version number='3'/>");
    folder.write("library/packs/b.ver", "<Version number='2'/>");
    // With version 3, a file is deleted if its .ver file says less or is missing: a.zip has 3 and
    // stays, b.zip has 2 and goes, c.zip has none and goes. The path with ../../ leads from
    // library/packs to outside.txt, which must stay, also when it is named by its full path.
    EXPECT_TRUE(ArchiveDescription::follow("<ArchiveDescription><DeleteFiles>"
                                           "<DeleteFile relative='' path='a.zip' version='3'/>"
                                           "<DeleteFile relative='' path='b.zip' version='3'/>"
                                           "<DeleteFile relative='' path='c.zip' version='3'/>"
                                           "<DeleteFile relative='' path='../../outside.txt'/>"
                                           "<DeleteFile path='" +
                                               outside +
                                               "'/><DeleteFile/>"
                                               "</DeleteFiles></ArchiveDescription>",
                                           folder.path + "/library/packs"));
    std::string left;
    for (const char* name :
         {"library/packs/a.zip", "library/packs/b.zip", "library/packs/c.zip", "outside.txt"})
        left += std::filesystem::exists(folder.path + "/" + name) ? "1" : "0";
    EXPECT_EQ(left, "1001");
}

}
}
