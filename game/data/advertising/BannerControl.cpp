/*
 * Chooses a banner rule for a level file from a list, with a common rule for the rest, and holds
 * banners back until the player is far enough.
 */
#include "game/data/advertising/BannerControl.h"

#include "engine/core/Logger.h"
#include "game/data/DataTableManager.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace Fluvo {

using Tessaro::Logger;

BannerControl::Rule BannerControl::parseRule(const std::string& text) {
    const char* names[] = {"IfItFits", "Force", "Forbid"};
    const auto found = std::find(std::begin(names), std::end(names), text);
    // The position in names becomes the value of the enum, so both need the same order: "Force" is
    // at 1, as kForce is.
    if (found != std::end(names))
        return Rule(found - names);
    Logger::printf("BannerControlInfo", Logger::Warn, "BannerControl failed to parse %s\n", text.c_str());
    return kIfItFits;
}

BannerControl::BannerControl(int threshold, std::vector<LevelRule> levels, const std::string& otherLevels)
    : mThreshold(threshold), mLevels(std::move(levels)), mOtherLevels(parseRule(otherLevels)) {}

bool BannerControl::areBannersAllowed() const {
    DataTableManager* tables = DataTableManager::getInstance();
    // With a threshold of 10, a highest level of 10 gives no banners, 11 does.
    return tables && mThreshold < tables->getHighestUnlockedLevelNumber();
}

BannerControl::Rule BannerControl::getRule(const std::string& levelFile) const {
    const auto found = std::find_if(mLevels.begin(), mLevels.end(),
                                    [&](const LevelRule& level) { return level.file == levelFile; });
    return found == mLevels.end() ? mOtherLevels : found->rule;
}

}
