#pragma once

#include <cstddef>
#include <memory>
#include <string>

namespace Tessaro {

// What every loader answers.
enum LoadStatus { kLoaded = 1, kMissing = 3, kWrongKind = 4 };

struct FileReadResult {
    LoadStatus status = kMissing;
    std::string name;   // as it was found
    std::string bytes;

    explicit operator bool() const { return status == kLoaded; }
    const char* data() const { return bytes.data(); }
    std::size_t size() const { return bytes.size(); }
};

// Finds the game's files by their logical path, "/Fluvo/Textures/white.webp", wherever they lie.
// Every read is answered before the call returns.
class FileManager {
public:
    static FileManager* getInstancePtr();

    FileReadResult readFile(const std::string& path);
    bool fileExists(const std::string& path);

    // Files below `root` are found at their path relative to it. Lower priorities are asked first.
    void addFileSystemRoot(const std::string& root, int priority, const std::string& manifestName = {});

private:
    FileManager();
    ~FileManager();
    struct Roots;
    std::unique_ptr<Roots> mRoots;
};

}
