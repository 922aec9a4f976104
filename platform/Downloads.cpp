/*
 * Gives the description of a downloaded pack a name of its own, and then installs the pack from
 * it.
 */
#include "platform/Downloads.h"

#include "engine/app/ArchiveDescription.h"
#include "engine/core/Logger.h"
#include "game/data/Databases.h"
#include "host/Folders.h"

#include <filesystem>

using namespace Tessaro;

namespace Fluvo {

bool Downloads::install(const std::string& name) {
    const std::string folder = Host::folders().library + "/RVT/RVTAssets";
    std::string description = folder + "/archive_desc.xml";
    const bool isPlainName = !name.empty() && name.find('/') == name.npos && name.find("..") == name.npos;
    std::error_code error;
    if (!isPlainName || !std::filesystem::exists(description, error))
        return false;
    const std::string named = folder + "/archive_desc-" + name + ".xml";
    // A failed rename is only logged, and the pack is then loaded from the old path. After a
    // successful one the old path is gone, so a second call finds no pack and returns false.
    std::filesystem::rename(description, named, error);
    if (error)
        Logger::printf("Odwin", Logger::Error, "File rename error: %s\n", error.message().c_str());
    else
        description = named;
    // Taken back below whether load() returns true or false.
    allowContentChanges(true);
    const bool isInstalled = ArchiveDescription::load(description, folder + "/Content");
    allowContentChanges(false);
    return isInstalled;
}

}
