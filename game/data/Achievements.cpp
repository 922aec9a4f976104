/*
 * Grants a location's achievements one per call. A table pairs each achievement type with the test
 * that earns it, and awardLocationAchievement() goes through it in order until an award succeeds.
 */
#include "game/data/Achievements.h"

#include "engine/data/AchievementManager.h"
#include "game/data/LevelProgress.h"

#include <algorithm>

namespace Fluvo::GameSettings {

namespace {

struct Kind {
    int type;   // in the table
    bool isExpert;
    bool (*isEarned)(const std::string& location);
};
constexpr Kind kKinds[] = {{1, false, isLocationCompleted},
                           {2, false, areAllLocationDucksCollected},
                           {3, true, areAllExpertDucksCollected}};

}

bool awardLocationAchievement(const std::string& location, bool isExpert) {
    auto* achievements = Tessaro::AchievementManager::getInstancePtr();
    return std::ranges::any_of(kKinds, [&](const Kind& kind) {
        const std::string id = achievements->getAchievementNameForLevel(location, kind.type);
        // The order of these tests matters. An achievement without a name is skipped before its
        // progress is examined, and the award stands last because it changes the player's
        // progress.
        return kind.isExpert == isExpert && !id.empty() && kind.isEarned(location) &&
               achievements->setPercentComplete(id, -1, true, 100);
    });
}

}
