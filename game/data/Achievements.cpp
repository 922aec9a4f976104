#include "game/data/Achievements.h"

#include "engine/data/AchievementManager.h"
#include "game/data/LevelInfo.h"
#include "game/data/LevelProgress.h"

#include <algorithm>

namespace Fluvo::GameSettings {

namespace {

bool isRoadWon(const std::string& location) {
    const std::vector<LevelPlacementRecord> levels = getLevelsOfLocation(location);
    return !levels.empty() && std::ranges::all_of(levels, [](const LevelPlacementRecord& level) {
        return level.levelType == kChallengeLevel || isLevelCompleted(level.id);
    });
}

struct Kind {
    int type;   // in the table
    bool isExpert;
    bool (*isEarned)(const std::string& location);
};
constexpr Kind kKinds[] = {
    {1, false, isRoadWon}, {2, false, areAllLocationDucksCollected}, {3, true, areAllExpertDucksCollected}};

}

bool awardLocationAchievement(const std::string& location, bool isExpert) {
    auto* achievements = Tessaro::AchievementManager::getInstancePtr();
    return std::ranges::any_of(kKinds, [&](const Kind& kind) {
        const std::string id = achievements->getAchievementNameForLevel(location, kind.type);
        return kind.isExpert == isExpert && !id.empty() && kind.isEarned(location) &&
               achievements->setPercentComplete(id, -1, true, 100);
    });
}

}
