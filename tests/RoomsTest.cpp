// Each folder includes only itself and those above it in tests/rooms.txt, and only host/ includes headers of
// the device. The index in WHERE.md names only what exists.

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <regex>
#include <string>
#include <vector>

namespace {

namespace fs = std::filesystem;

// The order of the lines is kept, because a folder's index in this list is its rank. Blank lines
// and lines that begin with # take no rank.
std::vector<std::string> readFolders() {
    std::ifstream file(SOURCE_FOLDER "/tests/rooms.txt");
    std::vector<std::string> folders;
    for (std::string line; std::getline(file, line);)
        if (!line.empty() && line[0] != '#')
            folders.push_back(line);
    return folders;
}

// The place of a file's folder in the list; -1: it isn't there.
int placeOf(const std::vector<std::string>& folders, const std::string& path) {
    // The added slash makes only a whole folder name match: "engine/ui" fits engine/ui/A.h but not
    // engine/uikit/A.h. If one listed folder lies within another, the one listed first wins.
    for (std::size_t i = 0; i < folders.size(); ++i)
        if (path.starts_with(folders[i] + "/"))
            return int(i);
    return -1;
}

// Compares only the beginning, so one entry such as "sys/" covers every header below it.
bool belongsToTheDevice(const std::string& header) {
    for (const char* start : {"SDL", "AL/", "sndfile", "curl/", "unistd.h", "sys/"})
        if (header.starts_with(start))
            return true;
    return false;
}

TEST(Rooms, FoldersIncludeOnlyThoseAboveThem) {
    const std::vector<std::string> folders = readFolders();
    int files = 0;
    for (const char* top : {"host", "engine", "game", "publisher", "platform"}) {
        for (const auto& entry : fs::recursive_directory_iterator(fs::path(SOURCE_FOLDER) / top)) {
            const std::string extension = entry.path().extension();
            if (extension != ".h" && extension != ".cpp")
                continue;
            ++files;
            const std::string path = fs::relative(entry.path(), SOURCE_FOLDER);
            const int place = placeOf(folders, path);
            EXPECT_GE(place, 0) << path << " is in no folder of tests/rooms.txt";
            std::ifstream file(entry.path());
            for (std::string line; std::getline(file, line);) {
                if (!line.starts_with("#include "))
                    continue;
                // The directive and its space take 9 characters, so the quote or bracket is at
                // index 9 and the name starts at 10. In #include "host/Clock.h" the closing quote
                // is at 22, which leaves 12 characters.
                const std::string included = line.substr(10, line.find_first_of("\">", 10) - 10);
                // A header from no listed folder, such as <vector>, has place -1 and passes. An
                // equal place passes too, so files may include their own folder.
                EXPECT_LE(placeOf(folders, included), place) << path << " includes " << included;
                // The publisher's library is built without the game.
                const bool isPublisher = path.starts_with("publisher/");
                EXPECT_FALSE(isPublisher &&
                             (included.starts_with("engine/") || included.starts_with("game/")))
                    << path;
                EXPECT_FALSE(!path.starts_with("host/") && belongsToTheDevice(included))
                    << path << " reaches past host/: " << included;
            }
        }
    }
    // Without this, a run that finds no files would pass without having checked anything.
    EXPECT_GT(files, 0);
}

std::string readFile(const std::string& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator<char>(file), {}};
}

std::vector<std::string> listFiles() {
    std::vector<std::string> files;
    for (const char* top :
         {"bench", "content", "engine", "game", "host", "platform", "publisher", "tests", "tools"})
        for (const auto& entry : fs::recursive_directory_iterator(fs::path(SOURCE_FOLDER) / top))
            files.push_back(entry.path().string());
    // The project's own folder is read without its subfolders, so a folder that isn't named above,
    // such as build, isn't searched.
    for (const auto& entry : fs::directory_iterator(SOURCE_FOLDER))
        files.push_back(entry.path().string());
    return files;
}

// A row of the index names a file, and maybe a constant in it: `LevelFingers.h: kFinger`.
TEST(Rooms, TheIndexPointsToFilesAndConstants) {
    const std::vector<std::string> files = listFiles();
    const std::string index = readFile(SOURCE_FOLDER "/WHERE.md");
    const std::regex name(R"(`(\w[\w./-]*\.\w+)(: (k\w+))?`)");
    int count = 0;
    for (std::sregex_iterator found(index.begin(), index.end(), name), end; found != end; ++found, ++count) {
        // Group 1 is the file and group 3 the constant. In a row without a constant, group 3 is
        // empty, and an empty string is found in every file, so only the name counts.
        const std::string file = (*found)[1], constant = (*found)[3];
        if (file.find("NAME") != file.npos || file == "config.txt")   // a placeholder, or a player's file
            continue;
        // The slash keeps "Fingers.h" from matching LevelFingers.h. A file is read only if its
        // path fits, and one fitting file is enough.
        const bool isThere = std::ranges::any_of(files, [&](const std::string& path) {
            return path.ends_with("/" + file) && readFile(path).find(constant) != std::string::npos;
        });
        EXPECT_TRUE(isThere) << "WHERE.md names " << (*found)[0];
    }
    EXPECT_GT(count, 0);
}

}
