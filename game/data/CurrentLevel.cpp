/*
 * Keeps the one shared CurrentLevel, created on first use, and derives the mastery number from it.
 */
#include "game/data/CurrentLevel.h"

namespace Fluvo::GameSettings {

CurrentLevel& currentLevel() {
    static CurrentLevel sLevel;
    return sLevel;
}

int getLevelMastery() {
    const CurrentLevel& level = currentLevel();
    // 0 is a valid challenge order, so only negative values go on to the test below.
    if (level.challengeOrder >= 0)
        return level.challengeOrder;
    return level.type == kChallengeLevel || level.isMystery;
}

}
