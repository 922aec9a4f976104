#include "platform/DeveloperFiles.h"

#include "engine/core/Message.h"
#include "game/data/Messages.h"
#include "host/Folders.h"

#include <algorithm>
#include <filesystem>
#include <vector>

using namespace Tessaro;

namespace Fluvo {

bool DeveloperFiles::listFolder(OdwinGameViewController&, const PropertyList& message) {
    const std::string extension = "." + message.getString("extension");
    std::string folder = message.getString("dir");
    for (int i = 0; i < message.getInt("FolderSize"); ++i)
        folder += "/" + message.getString("Folder" + std::to_string(i));
    std::vector<std::string> names;
    std::error_code error;
    if (folder.find("..") == std::string::npos)
        for (const auto& entry :
             std::filesystem::directory_iterator(Host::folders().bundle + "/" + folder, error))
            if (entry.path().extension() == extension)
                names.push_back(entry.path().filename());
    std::sort(names.begin(), names.end());

    PropertyList answer{{"count", int(names.size())}};
    for (std::size_t i = 0; i < names.size(); ++i)
        answer.setValueForKey(std::to_string(i), names[i]);
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kFilesListed, answer);
    return true;
}

}
