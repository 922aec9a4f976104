/*
 * Applies an XML description of content changes: it opens archives, reloads sounds, textures and
 * atlases, makes music tracks available, runs SQL scripts and deletes files. load() reads the
 * description and passes its text to follow(), which finds the kind of each group and calls that
 * kind's function for its elements. The order matters: archives first, then the groups under
 * "Files", deletions last. Archives to open and files to delete must first pass playersFile().
 */
#include "engine/app/ArchiveDescription.h"

#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/data/DatabaseManager.h"
#include "engine/files/FileHelper.h"
#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "engine/render/TextureManager.h"
#include "engine/sound/SoundManager.h"
#include "host/Folders.h"

#include <filesystem>

namespace Tessaro::ArchiveDescription {

namespace {

constexpr const char* kTag = "Tessaro.ArchiveDescription";
constexpr int kArchivePriority = 51;   // after the folders, which have priority 50

// Holds references to the caller's node and folder, so it must not be kept after the call it is
// passed to.
struct Entry {
    std::string path;
    const XMLNodeIterator& node;
    const std::string& folder;

    int number(const char* attribute, int missing) const {
        // Starts as the fallback, which remains if getAttribute() doesn't write to it.
        Property value(missing);
        node.getAttribute(attribute, value);
        return value.asInt();
    }
};

// The file's full path; empty if it is outside the player's folders.
std::string playersFile(const std::string& path) {
    // Resolves ".." before the comparison; otherwise "library/../other" would still start with the
    // library folder.
    std::string plain = std::filesystem::path(path).lexically_normal();
    // The added slash keeps a neighbour such as "library2" from matching "library".
    for (const std::string& folder : {Host::folders().library, Host::folders().caches})
        if (plain.starts_with(folder + "/"))
            return plain;
    Logger::printf(kTag, Logger::Error, "%s is outside the player's folders\n", path.c_str());
    return {};
}

void openArchive(const Entry& entry) {
    // An archive with the same name is removed before the new one is added, which replaces it.
    std::string name = entry.node.getAttribute("fileHandlerName").asString();
    if (!name.empty())   // an entry without a path only removes the archive
        FileManager::getInstancePtr()->removeArchive(name);
    std::string file =
        entry.path.empty() ? "" : playersFile(StringHelper::appendPath(entry.folder, entry.path));
    // A rejected path adds nothing, but the removal above has already happened.
    if (!file.empty())
        FileManager::getInstancePtr()->addArchive(
            file, kArchivePriority, StringHelper::appendPath(StringHelper::dirname(entry.path), "Textures/"),
            name);
}

void reloadSound(const Entry& entry) {
    SoundManager::getInstancePtr()->makeSoundAvailable(entry.path, entry.number("reload", 0) != 0);
}

void addTrack(const Entry& entry) {
    SoundManager::getInstancePtr()->makeTrackAvailable(StringHelper::appendPath(entry.folder, entry.path));
}

void reloadTexture(const Entry& entry) {
    if (entry.number("reload", 0) != 0)
        TextureManager::getManager()->reloadTexture(entry.path);
}

void reloadAtlas(const Entry& entry) {
    // Atlases are reloaded unless the attribute is 0; textures are reloaded only if it is set to
    // another number.
    if (entry.number("reload", 1) != 0)
        TextureManager::getManager()->reloadAtlas(entry.path);
}

void deleteFile(const std::string& path) {
    std::string file = playersFile(path);
    // With an error code, remove() reports file system errors without throwing. It also returns
    // false for a file that doesn't exist, so that is logged too.
    std::error_code error;
    if (!file.empty() && !std::filesystem::remove(file, error))
        Logger::printf(kTag, Logger::Warn, "Delete failed for file at path: %s\n", path.c_str());
}

void runScript(const Entry& entry) {
    FileReadResult script = FileManager::getInstancePtr()->readFile(entry.path);
    // The script's file is deleted only after an empty result; with any other result it stays.
    // deleteFile() checks the path, so a script outside the player's folders stays as well.
    if (script && DatabaseManager::runScript(entry.number("databaseKey", -1), script.bytes).empty())
        deleteFile(script.name);
}

// An entry with a version only deletes the file if the installed version is older.
void deleteOldFile(const Entry& entry) {
    std::string file =
        entry.node.hasAttribute("relative") ? StringHelper::appendPath(entry.folder, entry.path) : entry.path;
    if (entry.node.hasAttribute("version")) {
        // The installed version is in a note beside the file: "a.ver" for "a.zip". If the note
        // says 3, an entry with version 3 keeps the file and one with version 4 deletes it.
        // Without a readable number, the file is deleted.
        std::optional<std::string> note = FileHelper::readFile(StringHelper::changeExtension(file, ".ver"));
        Property number;
        if (note &&
            XMLDocument(note->data(), note->size(), "Version")
                .getRootIterator()
                .getAttribute("number", number) &&
            number.asInt() >= entry.number("version", 0))
            return;
    }
    deleteFile(file);
}

// Ties the names of a group and its elements to the function that handles them. Another kind under
// "Files" needs only a new row in kKinds.
struct Kind {
    const char* group;
    const char* element;
    void (*apply)(const Entry& entry);
};

// These two kinds are not in kKinds, because follow() applies them before and after the groups
// under "Files".
const Kind kArchives = {"ZipFiles", "ZipFile", openArchive};
const Kind kOldFiles = {"DeleteFiles", "DeleteFile", deleteOldFile};
// There may be several groups of each kind. They are applied in the order of the description.
const Kind kKinds[] = {
    {"Sounds", "Sound", reloadSound},    {"Textures", "Texture", reloadTexture},
    {"Atlases", "Atlas", reloadAtlas},   {"StreamedTracks", "Track", addTrack},
    {"SQLScripts", "Script", runScript},
};

void applyAll(const XMLNodeIterator& group, const Kind& kind, const std::string& folder) {
    // Elements without a path are skipped, except for archives, which can be removed by name
    // alone.
    for (auto node = group.getChildNamedIterator(kind.element); node; ++node)
        if (node.hasAttribute("path") || kind.apply == openArchive)
            kind.apply({node.getAttribute("path").asString(), node, folder});
}

}

bool load(const std::string& path, const std::string& folder) {
    FileReadResult file = FileManager::getInstancePtr()->readFile(path);
    return file && follow(file.bytes, folder);
}

bool follow(std::string_view description, const std::string& folder) {
    XMLDocument document(description.data(), description.size(), "ArchiveDescription");
    // Archives are opened first, because they may contain the files of the other groups.
    applyAll(document.getIteratorTo(kArchives.group), kArchives, folder);
    // A group whose name is not in the table is passed over.
    for (auto group = document.getIteratorTo("Files").getChildIterator(); group; ++group)
        for (const Kind& kind : kKinds)
            if (group.getNodeName() == kind.group)
                applyAll(group, kind, folder);
    applyAll(document.getIteratorTo(kOldFiles.group), kOldFiles, folder);
    // Depends on the document alone: an entry that fails doesn't change the result.
    return bool(document);
}

}
