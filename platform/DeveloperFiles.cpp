/*
 * Answers requests from the editors by broadcasting another message, so the result isn't in the
 * return value, which is true in both handlers. Both build the folder from the request with the
 * same helper. When that helper returns an empty folder, listing searches nothing, while fetching
 * looks for the level directly under "/".
 */
#include "platform/DeveloperFiles.h"

#include "engine/core/Message.h"
#include "engine/core/StringHelper.h"
#include "engine/files/FileManager.h"
#include "game/data/Messages.h"
#include "game/editors/EditorFiles.h"
#include "host/Folders.h"

#include <algorithm>
#include <filesystem>
#include <vector>

using namespace Tessaro;

namespace Fluvo {

namespace {

// Empty if the path could lead out of the bundle.
std::string folderOf(const PropertyList& message) {
    std::string folder = message.getString("dir");
    // The parts are joined first and then checked as a whole: "dir" as "/Content" with the parts
    // "a" and "b" gives "/Content/a/b". A name like "a..b" is refused, too.
    for (int i = 0; i < message.getInt("FolderSize"); ++i)
        folder += "/" + message.getString("Folder" + std::to_string(i));
    return folder.find("..") == std::string::npos ? folder : "";
}

}

bool DeveloperFiles::listFolder(OdwinGameViewController&, const PropertyList& message) {
    const std::string extension = "." + message.getString("extension"), folder = folderOf(message);
    const bool isBrowsed = message.keyExists("FolderSize");
    std::vector<std::string> names;
    std::error_code error;
    // A folder that is refused or can't be opened leaves the list empty, and the answer then has a
    // count of 0.
    if (!folder.empty())
        for (const auto& entry :
             std::filesystem::directory_iterator(Host::folders().bundle + "/" + folder, error))
            if (entry.path().extension() == extension || (isBrowsed && entry.is_directory(error)))
                names.push_back(entry.path().filename());
    // Directories are read in no particular order.
    std::sort(names.begin(), names.end());

    PropertyList answer{{"count", int(names.size())}};
    for (std::size_t i = 0; i < names.size(); ++i)
        answer.setValueForKey(std::to_string(i), names[i]);
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kFilesListed, answer);
    return true;
}

bool DeveloperFiles::fetchLevel(OdwinGameViewController&, const PropertyList& message) {
    // Only the last part of "levelfile" counts: "x/a.xml" in "/Content/b" becomes "/b/a.xml". If
    // there is no such file, no message is sent.
    const std::string name = std::filesystem::path(message.getString("levelfile")).filename();
    const std::string soil = StringHelper::removePrefix(folderOf(message), "/Content") + "/" + name;
    if (FileManager::getInstancePtr()->fileExists(soil))
        BroadcastManager::getInstancePtr()->messageTx(
            kGameMessages, Messages::kLevelFetched,
            {{"Level", soil}, {"MetaFile", EditorFiles::thingsOf(soil)}});
    return true;
}

}
