#pragma once

#include <string>

namespace Tessaro {
struct AchievementRecord;
}

namespace Fluvo::GameSettings {

// The column AchievementType.
enum AchievementType {
    kFeatAchievement = 0,     // something that happened in a level
    kLevelsAchievement = 1,   // these three belong to a location
    kDucksAchievement = 2,
    kExpertDucksAchievement = 3,
    kStampAchievement = 4   // three mystery ducks; the first three for the first of them
};

// Gives the player what a location's table of achievements holds for levels won there, or ducks, and he
// hasn't got yet: one at a time, since each is shown by itself. False when there is nothing new.
bool awardLocationAchievement(const std::string& location, bool isExpert);
// The same for feats and stamps, which belong to no location.
bool awardPlayAchievement();

float getShareOf(const Tessaro::AchievementRecord& achievement);   // that the player has reached, 0 to 1

// The game has the levels for it.
bool canBeEarned(const Tessaro::AchievementRecord& achievement);

// How a level was won. The feats in it are kept, and given on the map.
struct WonTry {
    bool isRush = false;
    int ducks = 0, ducksPossible = 0;
    int strokes = 0;
    int retries = 0;
    int seconds = 0, par = 0;
    int overflow = 0;   // drops that the friend had no need of
};
void rememberFeats(const WonTry& won);

int countMysteryDucks();   // that came home

}
