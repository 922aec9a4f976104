/*
 * Checks which file FileManager gives when several folders or archives could answer for a name.
 * Each test builds its own TestFolder and FileManager, adds roots with a priority, and tells from
 * the bytes which copy was read. Covered are the order of the search, the fallback from damaged
 * files, remembered missing folders, names that try to leave a root, and zip archives.
 */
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
    // Entries in the list work with or without a leading slash. The file hidden.png is on the disk
    // but left out here, so it must not be found.
    folder.write("bundle/list.txt", "d/a.png\n/d/b-HD.png\nd/s-HD.wav\nd/s.wav\n");
    folder.write("downloads/d/a.png", "download");
    folder.write("downloads/d/b.png", "download");

    FileManager files;
    files.addFileSystemRoot(folder.path + "/bundle/", 50, "list.txt");
    files.addFileSystemRoot(folder.path + "/downloads", 1);
    EXPECT_EQ(files.readFile("/d/b.png").bytes, "download");   // "-HD" files are only for high resolution
    files.setDeviceClass(true, true);
    // Both roots have this name and neither has an "-HD" version, so priority 1 goes before 50.
    EXPECT_EQ(files.readFile("/d/a.png").bytes, "download");
    // The more specific name wins over the better priority: the bundle's b-HD.png is taken
    // although downloads has a b.png.
    EXPECT_EQ(files.readFile("d/b.png").bytes, "bundle-HD");
    // The "-HD" name isn't tried for sounds, even though s-HD.wav exists and is listed.
    EXPECT_EQ(files.readFile("/d/s.wav").bytes, "plain");
    // A full path means that very file, so the download with the same name doesn't take its place.
    EXPECT_EQ(files.readFile(folder.path + "/bundle/d/a.png").bytes, "bundle");
    EXPECT_EQ(files.readFile("/d/hidden.png").status, kMissing);
    EXPECT_FALSE(files.fileExists("/d"));
}

TEST(FileManager, FallsBackToTheNextFileThatIsSound) {
    const Hush hush;
    // The PNG ends with its IEND chunk, and the cut version keeps just the first 8 bytes. The cut
    // XML is "<Level><D".
    const std::string xml = "<Level><Duck/></Level>\n", png = "\x89PNG... IEND\xae\x42\x60\x82";
    const std::string zeros(600, '\0');
    const struct {
        std::string name, download, bundle;
        // True if the download is given, false if it is passed over for the bundle's copy.
        bool isTaken;
    } cases[] = {
        {"new.xml", "<Level/>", xml, true},        {"cut.xml", xml.substr(0, 9), xml, false},
        {"new.png", png + png, png, true},         {"cut.png", png.substr(0, 8), png, false},
        {"empty.txt", "", "TEXT_ID", false},       {"zeros.txt", "TEXT" + zeros, "TEXT_ID", false},
        {"new.wav", "RIFF" + zeros, "RIFF", true}, {"cut.webp", "RIFF\x09 WEBP", "RIFF", false},
        {"new.txt", "TEXT", "TEXT_ID", true},
    };
    TestFolder folder;
    FileManager files;
    files.addFileSystemRoot(folder.path + "/downloads", 1);
    files.addFileSystemRoot(folder.path + "/bundle", 50);
    // Both folders get the same name, and downloads is asked first. Trailing zeros rule out a text
    // but not a sound: zeros.txt falls back, new.wav doesn't.
    for (const auto& file : cases) {
        folder.write("downloads/" + file.name, file.download);
        folder.write("bundle/" + file.name, file.bundle);
        EXPECT_EQ(files.readFile(file.name).bytes, file.isTaken ? file.download : file.bundle) << file.name;
    }
    folder.write("downloads/alone.xml", "<Wid");
    // With no other copy to fall back to, even a damaged file is given.
    EXPECT_EQ(files.readFile("/alone.xml").bytes, "<Wid");
    // A caller can add its own check. If a file exists but none passes, the status is kWrongKind
    // rather than kMissing, so the two cases can be told apart.
    const auto isSound = [](const std::string& bytes) { return bytes.ends_with("/>"); };
    EXPECT_EQ(files.readFile("/alone.xml", isSound).status, kWrongKind);
    EXPECT_EQ(files.readFile("/new.xml", isSound).bytes, "<Level/>");
    EXPECT_EQ(files.readFile("/none.xml", isSound).status, kMissing);
}

// While a MissingFolders exists, each missing folder is looked up only once.
TEST(FileManager, MissingFoldersAreLookedUpAgainLater) {
    TestFolder folder;
    FileManager files;
    files.addFileSystemRoot(folder.path + "/downloads", 1);
    {
        const MissingFolders missingFolders;
        // This lookup makes the folder d remembered as missing. It is created just below, but is
        // seen again only after missingFolders is gone.
        EXPECT_FALSE(files.fileExists("/d/a.png"));
        folder.write("downloads/e/b.png", "b");
        folder.write("downloads/d/a.png", "a");
        EXPECT_TRUE(files.fileExists("/e/b.png")) << "this folder wasn't looked up before";
    }
    EXPECT_EQ(files.readFile("/d/a.png").bytes, "a");
}

TEST(FileManager, ReadsAFileToItsEndEvenIfItsReportedSizeIsWrong) {
    // The path exists on Linux. A reader that trusted the size would return nothing, and that has
    // no line break at its end.
    const auto changing = FileHelper::readFile("/proc/self/status");   // its size is reported as 0
    EXPECT_TRUE(changing && changing->ends_with("\n"));
}

TEST(FileManager, NoPathLeadsOutOfAFolder) {
    TestFolder folder;
    // The secret lies next to the root, not in it, so a single step up from the root would reach
    // it.
    folder.write("secret.txt", "secret");
    folder.write("open/a.txt", "a");
    FileManager files;
    files.addFileSystemRoot(folder.path + "/open", 1);
    for (const char* name : {"/../secret.txt", "../secret.txt", "/x/../../secret.txt"})
        EXPECT_FALSE(files.readFile(name)) << name;
    EXPECT_FALSE(files.readFile(folder.path + "/open/../secret.txt"));
    EXPECT_FALSE(files.readFile(folder.path + "/secret.txt"));
    // The length of 11 keeps the zero byte and ".png" in the name. Without it the string would end
    // at the zero and name a.txt, which can be read.
    EXPECT_FALSE(files.readFile(std::string("/a.txt\0.png", 11)));
    // Shows that the root works at all, otherwise the refusals above would prove nothing.
    EXPECT_TRUE(files.readFile("/a.txt"));
}

TEST(FileManager, ReadsArchivesAndSurvivesDamagedOnes) {
    TestFolder folder;
    const std::string file = folder.path + "/zips/pictures.zip";
    const std::string bytes(100000, 'x');
    writeZip(file, {{"Fluvo/Textures/a.png", bytes}, {"b.png", "b"}, {"empty", ""}});

    FileManager files;
    // The third argument is a prefix tried in front of names, so "/a.png" finds
    // "Fluvo/Textures/a.png". Names are also looked up as they are, which is how b.png is found.
    // The last argument is the name for removeArchive().
    files.addArchive(file, 51, "Fluvo/Textures/", "pictures");
    EXPECT_EQ(files.readFile("/a.png").bytes, bytes);
    EXPECT_EQ(files.readFile("/Fluvo/Textures/a.png").name, "Fluvo/Textures/a.png");
    EXPECT_EQ(files.readFile("b.png").bytes, "b");
    // An empty file still counts as read, so success can't be judged by the number of bytes.
    EXPECT_TRUE(files.readFile("empty"));
    files.removeArchive("pictures");
    EXPECT_FALSE(files.fileExists("/a.png"));

    const Hush hush;   // damaged archives are logged
    // Cut the archive off, or change a byte, at every seventh position.
    const std::string whole = *FileHelper::readFile(file);
    for (std::size_t i = 0; i < whole.size(); i += 7) {
        folder.write("zips/cut.zip", whole.substr(0, i));
        std::string flipped = whole;
        // XOR with a value other than zero changes the byte whatever it was.
        flipped[i] ^= 0x55;
        folder.write("zips/flipped.zip", flipped);
        FileManager damaged;
        damaged.addArchivesIn(folder.path + "/zips");
        // The undamaged archive lies in the same folder and could answer in place of the damaged
        // ones.
        damaged.removeArchive("pictures");
        FileReadResult read = damaged.readFile("/Fluvo/Textures/a.png");
        // Either result is fine, as the damage may lie outside this entry. What must not happen is
        // a successful read with wrong bytes.
        EXPECT_TRUE(!read || read.bytes == bytes) << i;
    }
}

}
}
