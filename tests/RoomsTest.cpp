// The house keeps its order: each room includes only itself and the rooms above it in tests/rooms.txt, and
// only host/ knows the device. Its signposts point to something.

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

std::vector<std::string> readRooms() {
    std::ifstream file(SOURCE_FOLDER "/tests/rooms.txt");
    std::vector<std::string> rooms;
    for (std::string line; std::getline(file, line);)
        if (!line.empty() && line[0] != '#')
            rooms.push_back(line);
    return rooms;
}

// The place of a file's room in the list, -1 outside all rooms.
int roomOf(const std::vector<std::string>& rooms, const std::string& path) {
    for (std::size_t i = 0; i < rooms.size(); ++i)
        if (path.starts_with(rooms[i] + "/"))
            return int(i);
    return -1;
}

bool belongsToTheDevice(const std::string& header) {
    for (const char* start : {"SDL", "AL/", "sndfile", "curl/", "unistd.h", "sys/"})
        if (header.starts_with(start))
            return true;
    return false;
}

TEST(Rooms, IncludesPointUpwards) {
    const std::vector<std::string> rooms = readRooms();
    int files = 0;
    for (const char* top : {"host", "engine", "game", "publisher", "platform"}) {
        for (const auto& entry : fs::recursive_directory_iterator(fs::path(SOURCE_FOLDER) / top)) {
            const std::string extension = entry.path().extension();
            if (extension != ".h" && extension != ".cpp")
                continue;
            ++files;
            const std::string path = fs::relative(entry.path(), SOURCE_FOLDER);
            const int room = roomOf(rooms, path);
            EXPECT_GE(room, 0) << path << " lies in no room of tests/rooms.txt";
            std::ifstream file(entry.path());
            for (std::string line; std::getline(file, line);) {
                if (!line.starts_with("#include "))
                    continue;
                const std::string included = line.substr(10, line.find_first_of("\">", 10) - 10);
                EXPECT_LE(roomOf(rooms, included), room) << path << " includes " << included;
                // The publisher's library is a guest: it knows the device and nothing of the game.
                const bool isGuest = path.starts_with("publisher/");
                EXPECT_FALSE(isGuest && (included.starts_with("engine/") || included.starts_with("game/")))
                    << path;
                EXPECT_FALSE(!path.starts_with("host/") && belongsToTheDevice(included))
                    << path << " reaches past host/: " << included;
            }
        }
    }
    EXPECT_GT(files, 0);
}

std::vector<std::string> listFiles() {
    std::vector<std::string> files;
    for (const char* top :
         {"bench", "content", "engine", "game", "host", "platform", "publisher", "tests", "tools"})
        for (const auto& entry : fs::recursive_directory_iterator(fs::path(SOURCE_FOLDER) / top))
            files.push_back(entry.path().string());
    for (const auto& entry : fs::directory_iterator(SOURCE_FOLDER))
        files.push_back(entry.path().string());
    return files;
}

TEST(Rooms, SignpostsPointToFiles) {
    const std::vector<std::string> files = listFiles();
    std::ifstream page(SOURCE_FOLDER "/ARCHITECTURE.md");
    const std::string text{std::istreambuf_iterator<char>(page), {}};
    const std::size_t start = text.find("\n## To change something");
    const std::string signposts = text.substr(start, text.find("\n## ", start + 1) - start);
    const std::regex name(
        R"(`(\w[\w./-]*\.(cpp|h|xml|svg|hs|sql|txt|moves|recipes|score|emitter|csv|html))`)");
    int count = 0;
    for (std::sregex_iterator found(signposts.begin(), signposts.end(), name), end; found != end; ++found) {
        const std::string file = (*found)[1];
        if (file.find("NAME") != file.npos || file == "config.txt")   // which the player may write
            continue;
        ++count;
        EXPECT_TRUE(std::ranges::any_of(files, [&](const std::string& f) { return f.ends_with("/" + file); }))
            << "ARCHITECTURE.md names " << file;
    }
    EXPECT_GT(count, 100);
}

}
