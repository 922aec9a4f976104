/*
 * Turns a win into points: 45 seconds with a par of 60, 2 ducks and 10 spare drops give 300 + 1000
 * + 200 = 1500.
 */
#include "game/data/levels/LevelScore.h"

#include <algorithm>

namespace Fluvo::GameSettings {

LevelScore computeLevelScore(int startTime, int endTime, int ducks, int overflow) {
    constexpr int kForASecond = 20, kForADuck = 500, kForADrop = 20;
    LevelScore score{std::max(0, endTime - startTime) * kForASecond, ducks * kForADuck, overflow * kForADrop,
                     0};
    score.total = score.time + score.ducks + score.overflow;
    return score;
}

}
