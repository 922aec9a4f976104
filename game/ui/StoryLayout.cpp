/*
 * Picks the file of a layout that suits the current story, falling back when the preferred file
 * doesn't exist.
 */
#include "game/ui/StoryLayout.h"

#include "engine/files/FileManager.h"
#include "game/data/progress/PlayerPlace.h"

namespace Fluvo {

std::string StoryLayout::find(const std::string& layout) {
    if (!GameSettings::playerPlace().isInSecondStory)
        return layout;
    // Cuts at the last dot: "SN_A.b.xml" becomes "SN_A.b_vexo.xml". A path without a dot stays
    // whole before the suffix.
    return orElse(layout.substr(0, layout.rfind('.')) + "_vexo.xml", layout);
}

std::string StoryLayout::orElse(const std::string& own, const std::string& standIn) {
    return Tessaro::FileManager::getInstancePtr()->fileExists(own) ? own : standIn;
}

}
