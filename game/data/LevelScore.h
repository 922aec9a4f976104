#pragma once

namespace Fluvo::GameSettings {

// What the results count up: points for speed, for ducks, and for what the friend drank beyond his thirst.
struct LevelScore {
    int time, ducks, overflow, total;
};
// How long a level may take before speed earns nothing; most levels say their own "ParTime".
constexpr int kUsualParSeconds = 60;
LevelScore computeLevelScore(int startTime, int endTime, int ducks, int overflow);

}
