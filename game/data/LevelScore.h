#pragma once

namespace Fluvo::GameSettings {

// What the results count up: points for speed, for ducks, and for what the friend drank beyond his thirst.
struct LevelScore {
    int time, ducks, overflow, total;
};
LevelScore computeLevelScore(int startTime, int endTime, int ducks, int overflow);

}
