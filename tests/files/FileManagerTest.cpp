#include "engine/files/FileManager.h"
#include "engine/files/MissingFolders.h"
#include "tests/Hush.h"
#include "tests/TestFolder.h"
#include "tests/TestZip.h"

#include <gtest/gtest.h>

namespace Tessaro {
namespace {

TEST(FileManager, AsksTheMostSpecificNameThenTheLowestPriority) {
    TestFolder folder;
    folder.write("bundle/d/a.png", "bundle");
    folder.write("bundle/d/b-HD.png", "bundle-HD");
    folder.write("bundle/d/s-HD.wav", "never");
    folder.write("bundle/d/s.wav", "plain");
    folder.write("bundle/d/hidden.png", "not in the manifest");
    folder.write("bundle/list.txt", "d/a.png\nd/b-HD.png\nd/s-HD.wav\nd/s.wav\n");
    folder.write("downloads/d/a.png", "download");
    folder.write("downloads/d/b.png", "download");

    FileManager files;
    files.addFileSystemRoot(folder.path + "/bundle/", 50, "list.txt");
    files.addFileSystemRoot(folder.path + "/downloads", 1);
    EXPECT_EQ(files.readFile("/d/b.png").bytes, "download");   // a plain device
    files.setDeviceClass(true, true);
    EXPECT_EQ(files.readFile("/d/a.png").bytes, "download");
    EXPECT_EQ(files.readFile("d/b.png").bytes, "bundle-HD");
    EXPECT_EQ(files.readFile("/d/s.wav").bytes, "plain");
    EXPECT_EQ(files.readFile(folder.path + "/bundle/d/a.png").bytes, "bundle");
    EXPECT_EQ(files.readFile("/d/hidden.png").status, kMissing);
    EXPECT_FALSE(files.fileExists("/d"));
}

TEST(FileManager, FallsBackToTheNextFileThatIsSound) {
    const Hush hush;
    TestFolder folder;
    folder.write("bundle/menu.xml", "<Widgets/>");
    folder.write("downloads/menu.xml", "<Wid");
    folder.write("downloads/other.xml", "<Wid");
    FileManager files;
    files.addFileSystemRoot(folder.path + "/downloads", 1);
    files.addFileSystemRoot(folder.path + "/bundle", 50);
    const auto isWhole = [](const std::string& bytes) { return bytes.ends_with('>'); };
    EXPECT_EQ(files.readFile("/menu.xml", isWhole).bytes, "<Widgets/>");
    EXPECT_EQ(files.readFile("/menu.xml").bytes, "<Wid");
    EXPECT_EQ(files.readFile("/other.xml", isWhole).status, kWrongKind);
    EXPECT_EQ(files.readFile("/none.xml", isWhole).status, kMissing);
}

// A change of screens asks for hundreds of files, and none comes meanwhile.
TEST(FileManager, ADownloadIsFoundOnceWhoeverWasInHasteIsDone) {
    TestFolder folder;
    FileManager files;
    files.addFileSystemRoot(folder.path + "/downloads", 1);
    {
        const MissingFolders haste;
        EXPECT_FALSE(files.fileExists("/d/a.png"));
        folder.write("downloads/e/b.png", "b");
        folder.write("downloads/d/a.png", "a");
        EXPECT_TRUE(files.fileExists("/e/b.png")) << "nobody had looked there";
    }
    EXPECT_EQ(files.readFile("/d/a.png").bytes, "a");
}

TEST(FileManager, ReadsAFileToItsEndWhateverALookAtItSaid) {
    const auto changing = FileHelper::readFile("/proc/self/status");   // its size is said to be 0
    EXPECT_TRUE(changing && changing->ends_with("\n"));
}

TEST(FileManager, NoNameLeadsOutOfAFolder) {
    TestFolder folder;
    folder.write("secret.txt", "secret");
    folder.write("open/a.txt", "a");
    FileManager files;
    files.addFileSystemRoot(folder.path + "/open", 1);
    for (const std::string& name : {"/../secret.txt", "../secret.txt", "/x/../../secret.txt"})
        EXPECT_FALSE(files.readFile(name)) << name;
    EXPECT_FALSE(files.readFile(folder.path + "/open/../secret.txt"));
    EXPECT_FALSE(files.readFile(folder.path + "/secret.txt"));
    EXPECT_FALSE(files.readFile(std::string("/a.txt\0.png", 11)));
    EXPECT_TRUE(files.readFile("/a.txt"));
}

TEST(FileManager, ReadsArchivesAndSurvivesDamagedOnes) {
    TestFolder folder;
    const std::string file = folder.path + "/zips/pictures.zip";
    const std::string bytes(100000, 'x');
    writeZip(file, {{"Fluvo/Textures/a.png", bytes}, {"b.png", "b"}, {"empty", ""}});

    FileManager files;
    files.addArchive(file, 51, "Fluvo/Textures/", "pictures");
    EXPECT_EQ(files.readFile("/a.png").bytes, bytes);
    EXPECT_EQ(files.readFile("/Fluvo/Textures/a.png").name, "Fluvo/Textures/a.png");
    EXPECT_EQ(files.readFile("b.png").bytes, "b");
    EXPECT_TRUE(files.readFile("empty"));
    files.removeArchive("pictures");
    EXPECT_FALSE(files.fileExists("/a.png"));

    const Hush hush;   // it tells of each of them
    // Every cut, and a flipped byte at every place of the packed data, its sizes and its names.
    const std::string whole = *FileHelper::readFile(file);
    for (std::size_t i = 0; i < whole.size(); i += 7) {
        folder.write("zips/cut.zip", whole.substr(0, i));
        std::string flipped = whole;
        flipped[i] ^= 0x55;
        folder.write("zips/flipped.zip", flipped);
        FileManager damaged;
        damaged.addArchivesIn(folder.path + "/zips");
        damaged.removeArchive("pictures");
        FileReadResult read = damaged.readFile("/Fluvo/Textures/a.png");
        EXPECT_TRUE(!read || read.bytes == bytes) << i;
    }
}

}
}
