/*
 * Decides where the editors keep their files, and writes them. Saved levels go to the player's
 * documents, test plays to the caches, and changed shapes and maps to the library folder. The file
 * manager finds files in these folders by their short names only after mount() or mountChanges()
 * has added them.
 */
#include "game/editors/EditorFiles.h"

#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/files/FileHelper.h"
#include "engine/files/FileManager.h"
#include "engine/files/XmlElement.h"
#include "host/Folders.h"

#include <filesystem>

namespace Fluvo::EditorFiles {

using Tessaro::StringHelper::changeExtension;

namespace {

std::string levels() { return Host::folders().documents + "/Levels"; }
std::string workshop() { return Host::folders().caches + "/Editor"; }

// A file that was changed by hand may have a mistake. The editor shows it as empty, so the file is kept when
// the editor saves.
void keepBroken(const std::string& path, const std::string& root) {
    // There is nothing to keep if the file doesn't exist yet, or if it can be read with the
    // expected root.
    const auto old = Tessaro::FileHelper::readFile(path);
    if (!old || Tessaro::XmlElement::read(*old, root.c_str()))
        return;
    std::error_code error;
    // With `error`, a failure doesn't throw. An older .broken file of the same name is replaced.
    std::filesystem::rename(path, path + ".broken", error);
    Tessaro::Logger::printf("Editor", Tessaro::Logger::Warn, "%s can't be read, and is kept as .broken\n",
                            path.c_str());
}

}

void mount() {
    constexpr int kLast = 100;
    for (const std::string& folder : {levels(), workshop()})
        Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(folder, kLast);
}

void mountChanges() {
    constexpr int kBeforeTheGames = 3;
    Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(Host::folders().library, kBeforeTheGames);
}

std::string changedDefinition(const std::string& definition) { return Host::folders().library + definition; }

bool write(const std::string& path, const Tessaro::XmlElement& document) {
    std::error_code error;   // ignored: without the folder, writeFile() fails, too
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
    // This has to run before writeFile(), while the old content is still there.
    keepBroken(path, document.name);
    if (Tessaro::FileHelper::writeFile(path, document.write()))
        return true;
    Tessaro::Logger::printf("Editor", Tessaro::Logger::Error, "%s can't be written\n", path.c_str());
    return false;
}

std::string changedLevel(const std::string& soil) {
    // "/a/pond.png" becomes "pond.xml" in the folder of levels. Without a slash, rfind() gives
    // npos, which wraps to 0 when 1 is added, so the whole name is used.
    return levels() + "/" + changeExtension(soil.substr(soil.rfind('/') + 1), ".xml");
}

std::string triedLevel() { return workshop() + "/metaTemp.xml"; }

std::string thingsOf(const std::string& soil) {
    const std::string changed = changedLevel(soil);
    return Tessaro::FileManager::getInstancePtr()->fileExists(changed) ? changed
                                                                       : changeExtension(soil, ".xml");
}

// The groups lie beside the file of things, so a changed level has groups of its own.
std::string groupsOf(const std::string& things) { return changeExtension(things, ".editordata"); }

std::string changedLocation(const std::string& name) {
    return Host::folders().library + "/Fluvo/Locations/" + name + ".xml";
}

std::optional<LevelPlacementRecord> findRow(const std::string& soil) {
    // The rows have names without an extension. A name without a dot stays whole.
    const std::string file = soil.substr(0, soil.rfind('.'));
    // A challenge may use the same file, so its rows are passed over.
    for (const LevelPlacementRecord& level : GameSettings::getAllLevels())
        if (level.fileName == file && level.levelType != kChallengeLevel)
            return level;
    return {};
}

}
