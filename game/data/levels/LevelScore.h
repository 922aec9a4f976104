#pragma once

namespace Fluvo::GameSettings {

// The points that the results screen counts up: for speed, for ducks, and for water beyond what the friend
// needed.
struct LevelScore {
    int time, ducks, overflow, total;
};
// For levels without their own "ParTime". After this time, speed earns no points.
constexpr int kUsualParSeconds = 60;
// `startTime`: seconds in which the level was won; `endTime`: its par time in seconds.
LevelScore computeLevelScore(int startTime, int endTime, int ducks, int overflow);

}
