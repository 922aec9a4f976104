#include "engine/files/FileManager.h"

#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>

namespace Tessaro {

struct FileManager::Roots {
    std::multimap<int, std::string> byPriority;

    std::string find(const std::string& path) const {
        for (const auto& [priority, root] : byPriority)
            if (std::filesystem::is_regular_file(root + path))
                return root + path;
        return {};
    }
};

FileManager::FileManager() : mRoots(std::make_unique<Roots>()) {}
FileManager::~FileManager() = default;

FileManager* FileManager::getInstancePtr() {
    static FileManager* sInstance = new FileManager;
    return sInstance;
}

FileReadResult FileManager::readFile(const std::string& path) {
    FileReadResult result;
    result.name = path;
    std::string found = mRoots->find(path);
    if (found.empty())
        return result;
    std::ifstream file(found, std::ios::binary);
    result.bytes.assign(std::istreambuf_iterator<char>(file), {});
    result.status = kLoaded;
    return result;
}

bool FileManager::fileExists(const std::string& path) { return !mRoots->find(path).empty(); }

void FileManager::addFileSystemRoot(const std::string& root, int priority, const std::string&) {
    mRoots->byPriority.emplace(priority, root);
}

}
