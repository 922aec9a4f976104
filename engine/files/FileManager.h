#pragma once

#include <cstddef>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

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
//
// Folders and archives are asked by priority, the lowest first. On a device of high resolution
// "white-HD.webp" is asked for before "white.webp" (see setDeviceClass). No name leads out of a folder.
class FileManager {
public:
    static FileManager* getInstancePtr();
    FileManager();
    ~FileManager();

    // Below a download that was cut off the next file of that name is read, as the bundle's own. Whoever can
    // tell more of a damaged file hands over `isSound`: kWrongKind when there are files, but no sound one.
    using Test = std::function<bool(const std::string& bytes)>;
    FileReadResult readFile(const std::string& path, const Test& isSound = {});
    bool fileExists(const std::string& path);

    // Files below `root` are found at their path relative to it, and at their full path. With a manifest, a
    // file in the root that lists one path a line, only those are there. All folders together stand at
    // priority 50 among the archives.
    void addFileSystemRoot(const std::string& root, int priority, const std::string& manifestName = {});

    // Members are found by their name, and where it is given also by their name without the prefix.
    void addArchive(const std::string& file, int priority, const std::string& prefix = {},
                    const std::string& name = {});
    void addArchivesIn(const std::string& folder);   // all zip files there, before everything else
    void removeArchive(const std::string& name);

    void setDeviceClass(bool highResolution, bool tablet);
    static std::string withoutVariant(const std::string& path);   // "white.webp" of "white-HD.webp"

private:
    class Place;
    class Folders;
    class Archive;

    template <class Ask> bool _ask(const std::string& path, Ask ask);

    std::multimap<int, std::unique_ptr<Place>> mPlaces;
    Folders* mFolders;   // one of the places
    std::vector<std::string> mVariants = {""};
};

}
