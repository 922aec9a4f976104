/*
 * Maps logical paths to files in folders and archives and reads the first acceptable one. Each
 * source is a Place in a map sorted by priority; all folders share one Place, which sorts its
 * roots by their own priorities. _ask() drives every lookup: it goes through the places and,
 * within each, through the device variants of the name, and offers each match to a callback.
 * readFile() and fileExists() differ only in that callback.
 */
#include "engine/files/FileManager.h"

#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/files/FileHelper.h"
#include "engine/files/MissingFolders.h"
#include "engine/files/Xml.h"
#include "engine/files/ZipArchive.h"

#include <cstdint>
#include <cstdio>
#include <filesystem>
#include <optional>
#include <unordered_set>

namespace Tessaro {

namespace {

constexpr const char* kTag = "Tessaro.IO.FileManager";
constexpr int kPriorityOfFolders = 50;

bool isZipFile(const std::string& path) {
    char start[4] = {};
    if (std::FILE* file = std::fopen(path.c_str(), "rb")) {
        std::fread(start, 1, sizeof start, file);
        std::fclose(file);
    }
    return std::string_view(start, sizeof start) == "PK\x03\x04";
}

// Whether the file looks complete. A download may have been cut off, and a power cut may leave zeros at the
// end.
bool isWhole(const std::string& bytes) {
    constexpr std::size_t kSector = 512;
    constexpr std::string_view kPicture = "\x89PNG", kPictureEnd = "IEND\xae\x42\x60\x82";
    // This comes before the test for zeros, since sound data may rightly end in silence. A length
    // of 100 requires 108 bytes. If the header itself is cut off, the preset high bytes of the
    // length remain, so the file is rejected.
    if (bytes.starts_with("RIFF")) {   // then comes the size of the rest of the file
        std::uint32_t length = ~0u;
        bytes.copy(reinterpret_cast<char*>(&length), sizeof length, 4);
        return bytes.size() >= std::size_t(length) + 8;
    }
    if (bytes.empty() || bytes.ends_with(std::string(kSector, '\0')))
        return false;
    if (bytes.starts_with(kPicture))
        return bytes.ends_with(kPictureEnd);
    // Text that starts like XML must parse. Other kinds of files can't be judged and pass.
    return !bytes.starts_with('<') || XMLDocument(bytes.data(), bytes.size(), nullptr);
}

bool leadsOut(const std::string& path) {
    // Only a whole part counts, so "a..b" is allowed. A zero character is refused because C file
    // functions would end the path there.
    for (const std::string& part : StringHelper::split(path, '/'))
        if (part == "..")
            return true;
    return path.find('\0') != path.npos;
}

}

// A source of files. One instance is for all folders, and each archive has its own.
class FileManager::Place {
public:
    virtual ~Place() = default;
    virtual std::vector<std::string> find(const std::string& name) = 0;   // paths for read(), preferred first
    virtual std::optional<std::string> read(const std::string& found) = 0;
};

class FileManager::Folders : public Place {
public:
    struct Root {
        std::string path;   // without a slash at the end
        bool hasManifest;
        std::unordered_set<std::string> manifest;

        // With a manifest the disk isn't touched, so a listed file may turn out to be absent when
        // it is read. Without one, the answer may come from the folders remembered by
        // MissingFolders.
        bool holds(const std::string& relative) const {
            return hasManifest ? manifest.contains(relative) : MissingFolders::hasFile(path + "/" + relative);
        }
    };
    std::multimap<int, Root> roots;

    std::vector<std::string> find(const std::string& name) override {
        std::vector<std::string> found;
        const std::string relative = StringHelper::removePrefix(name, "/");
        for (const auto& [priority, root] : roots)
            if (root.holds(relative))
                found.push_back(root.path + "/" + relative);
        // Full paths come after relative ones. With the root "/data", the name "/data/a.png" is
        // first tried as "/data/data/a.png" and then as itself; the manifest is asked for "a.png".
        for (const auto& [priority, root] : roots)
            if (name.starts_with(root.path + "/") && root.holds(name.substr(root.path.size() + 1)))
                found.push_back(name);
        return found;
    }
    std::optional<std::string> read(const std::string& found) override { return FileHelper::readFile(found); }
};

class FileManager::Archive : public Place {
public:
    Archive(const std::string& file, std::string prefix, std::string name)
        : name(std::move(name)), mArchive(file), mPrefix(std::move(prefix)) {}

    std::vector<std::string> find(const std::string& path) override {
        const std::string member = StringHelper::removePrefix(path, "/");
        // With the prefix "Fluvo/", "/a.png" is tried as "a.png" and then as "Fluvo/a.png". At
        // most one name is returned.
        for (const std::string& name : {member, mPrefix + member})
            if (mArchive.hasFile(name))
                return {name};
        return {};
    }
    std::optional<std::string> read(const std::string& found) override { return mArchive.readFile(found); }

    const std::string name;

private:
    ZipArchive mArchive;
    std::string mPrefix;
};

FileManager::FileManager() {
    auto folders = std::make_unique<Folders>();
    // The pointer stays valid, because removeArchive() never removes this place.
    mFolders = folders.get();
    mPlaces.emplace(kPriorityOfFolders, std::move(folders));
}

FileManager::~FileManager() = default;

FileManager* FileManager::getInstancePtr() {
    // Never deleted, so it can still be used while static objects are destroyed at exit.
    static FileManager* sInstance = new FileManager;
    return sInstance;
}

// Calls `ask` for each file that matches the path, the preferred one first, until `ask` returns true.
template <class Ask> bool FileManager::_ask(const std::string& path, Ask ask) {
    if (leadsOut(path))
        return false;
    std::string extension = StringHelper::getExtension(path);
    std::string stem = path.substr(0, path.size() - extension.size());
    // The place outranks the variant: a plain "white.webp" in an earlier place wins over
    // "white-HD.webp" in a later one.
    for (auto& [priority, place] : mPlaces)
        for (const std::string& variant : mVariants) {
            if (!variant.empty() && extension == ".wav")
                continue;
            const std::vector<std::string> all = place->find(stem + variant + extension);
            // The last flag refers to this place and this variant only, not to the whole search.
            for (const std::string& found : all)
                if (ask(*place, found, &found == &all.back()))
                    return true;
        }
    return false;
}

FileReadResult FileManager::readFile(const std::string& path, const Test& isSound) {
    FileReadResult result;
    result.name = path;
    const bool isRead = _ask(path, [&](Place& place, const std::string& found, bool isLast) {
        std::optional<std::string> bytes = place.read(found);
        if (!bytes)
            return false;
        // Without a test from the caller, the last candidate is accepted even if it looks cut off,
        // as a later place may have nothing better. The caller's test has no such exception. An
        // unreadable file leaves the status as it was.
        if (isSound ? !isSound(*bytes) : !isLast && !isWhole(*bytes)) {
            Logger::printf(kTag, Logger::Error, "%s is damaged\n", found.c_str());
            result.status = kWrongKind;
            return false;
        }
        result = {kLoaded, found, std::move(*bytes)};
        return true;
    });
    if (!isRead)
        Logger::printf(kTag, Logger::Error, "FileManager::_readFail - complete fail [%s]\n", path.c_str());
    return result;
}

bool FileManager::fileExists(const std::string& path) {
    // Accepts the first match without reading it, so readFile() may still fail for the same path.
    return _ask(path, [](Place&, const std::string&, bool) { return true; });
}

std::string FileManager::withoutVariant(const std::string& path) {
    const std::string extension = StringHelper::getExtension(path);
    const std::string stem = path.substr(0, path.size() - extension.size());
    for (const std::string_view variant : {"-TabHD", "-Tab", "-HD"})
        if (stem.ends_with(variant))
            return stem.substr(0, stem.size() - variant.size()) + extension;
    return path;
}

void FileManager::addFileSystemRoot(const std::string& root, int priority, const std::string& manifestName) {
    Folders::Root folder{root, !manifestName.empty(), {}};
    if (folder.path.ends_with('/'))
        folder.path.pop_back();
    if (folder.hasManifest) {
        std::optional<std::string> manifest = FileHelper::readFile(folder.path + "/" + manifestName);
        // The folder is added all the same, but with an empty list, so nothing in it is found.
        if (!manifest)
            Logger::printf(kTag, Logger::Error, "the list of files %s is missing in %s\n",
                           manifestName.c_str(), root.c_str());
        for (const std::string& line : StringHelper::split(manifest.value_or(""), '\n'))
            folder.manifest.insert(StringHelper::removePrefix(line, "/"));
    }
    mFolders->roots.emplace(priority, std::move(folder));
}

void FileManager::addArchive(const std::string& file, int priority, const std::string& prefix,
                             const std::string& name) {
    // Equal priorities keep the order of insertion. An archive with priority 50 is thus searched
    // after the folders, which the constructor added first.
    mPlaces.emplace(priority, std::make_unique<Archive>(file, prefix, name));
}

void FileManager::addArchivesIn(const std::string& folder) {
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(folder, error)) {
        if (!entry.is_regular_file(error) || !isZipFile(entry.path()))
            continue;
        std::string name = entry.path().stem();
        // Scanning a folder again replaces its archives instead of adding them twice.
        removeArchive(name);
        // One below the lowest number so far: if only the folders are there, the first archive
        // gets 49 and the next 48. The one added last is therefore searched first. The map is
        // never empty, since the folders stay in it.
        addArchive(entry.path(), mPlaces.begin()->first - 1, {}, name);
    }
}

void FileManager::removeArchive(const std::string& name) {
    // Removes all archives of that name; an empty name matches those added without one.
    std::erase_if(mPlaces, [&](const auto& place) {
        auto* archive = dynamic_cast<Archive*>(place.second.get());
        return archive && archive->name == name;
    });
}

void FileManager::setDeviceClass(bool highResolution, bool tablet) {
    // The order is the order of preference. A tablet without high resolution gets "-Tab", "-HD"
    // and the plain name, which has to stay in the list or ordinary files wouldn't be found.
    mVariants.clear();
    if (tablet && highResolution)
        mVariants.push_back("-TabHD");
    if (tablet)
        mVariants.push_back("-Tab");
    if (tablet || highResolution)
        mVariants.push_back("-HD");
    mVariants.push_back("");
}

}
