#pragma once

#include "engine/files/LoadStatus.h"

#include <cstddef>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Tessaro {

struct FileReadResult {
    LoadStatus status = kMissing;
    std::string name;   // the path at which it was found, or the requested path
    std::string bytes;

    explicit operator bool() const { return status == kLoaded; }
    const char* data() const { return bytes.data(); }
    std::size_t size() const { return bytes.size(); }
};

// Finds the game's files in folders and archives by their logical path, such as "/Fluvo/Textures/white.webp".
// Reading is synchronous.
//
// Folders and archives are searched by priority, the lowest number first. On a high-resolution device,
// "white-HD.webp" is preferred to "white.webp" (see setDeviceClass). Paths with ".." are never found.
class FileManager {
public:
    static FileManager* getInstancePtr();
    FileManager();
    ~FileManager();

    // A file that looks incomplete, such as a download that was cut off, is skipped if another folder has the
    // same file. `isSound` is the caller's own test for undamaged files, which replaces this check.
    // kWrongKind: all files of that name were rejected.
    using Test = std::function<bool(const std::string& bytes)>;
    FileReadResult readFile(const std::string& path, const Test& isSound = {});
    bool fileExists(const std::string& path);

    // Files below `root` are found by their path relative to it, and by their full path. A manifest is a file
    // in the root with one path per line; only the listed files are then found. `priority` only orders the
    // folders. Compared with archives, every folder has priority 50.
    void addFileSystemRoot(const std::string& root, int priority, const std::string& manifestName = {});

    // Members are found by their name, and if there is a prefix, also by their name without it.
    void addArchive(const std::string& file, int priority, const std::string& prefix = {},
                    const std::string& name = {});
    // Adds all zip files in the folder. They are searched before everything else.
    void addArchivesIn(const std::string& folder);
    void removeArchive(const std::string& name);

    void setDeviceClass(bool highResolution, bool tablet);
    static std::string withoutVariant(const std::string& path);   // "white-HD.webp" gives "white.webp"

private:
    class Place;
    class Folders;
    class Archive;

    template <class Ask> bool _ask(const std::string& path, Ask ask);

    std::multimap<int, std::unique_ptr<Place>> mPlaces;
    Folders* mFolders;   // one of mPlaces
    std::vector<std::string> mVariants = {""};
};

}
