/*
 * Checks whether files exist and, while at least one instance lives in the current thread,
 * remembers folders that turned out to be missing, so that further lookups in them skip the disk.
 */
#include "engine/files/MissingFolders.h"

#include <filesystem>
#include <unordered_set>

namespace Tessaro {

namespace {

struct Memory {
    int users = 0;
    std::unordered_set<std::string> missing;
};
thread_local Memory sMemory;   // a screen may load in its own thread

}

MissingFolders::MissingFolders() { ++sMemory.users; }

MissingFolders::~MissingFolders() {
    if (--sMemory.users == 0)
        sMemory.missing.clear();
}

bool MissingFolders::hasFile(const std::string& path) {
    std::error_code error;
    if (sMemory.users == 0)
        return std::filesystem::is_regular_file(path, error);
    const std::string folder = path.substr(0, path.rfind('/'));
    if (sMemory.missing.contains(folder))
        return false;
    if (std::filesystem::is_regular_file(path, error))
        return true;
    // Only the folder's absence is remembered. If it is created later, it still counts as missing
    // until the thread's last instance is gone.
    if (!std::filesystem::is_directory(folder, error))
        sMemory.missing.insert(folder);
    return false;
}

}
