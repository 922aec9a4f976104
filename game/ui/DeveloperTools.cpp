/*
 * Keeps one program-wide flag and, while it is set, swaps a layout's path for the developers' one.
 */
#include "game/ui/DeveloperTools.h"

#include "engine/files/FileManager.h"

namespace Fluvo::DeveloperTools {

namespace {

bool sAreAllowed = false;

}

void allow(bool areAllowed) { sAreAllowed = areAllowed; }
bool areAllowed() { return sAreAllowed; }

std::string pageOf(const std::string& page) {
    // Without a dot, rfind() gives npos and the whole name is kept.
    const std::string own = page.substr(0, page.rfind('.')) + "_Developer.xml";
    return sAreAllowed && Tessaro::FileManager::getInstancePtr()->fileExists(own) ? own : page;
}

}
