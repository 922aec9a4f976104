#pragma once

#include <string>

namespace Tessaro {
struct AchievementRecord;
}

namespace Fluvo::GameSettings {

// Values of the column AchievementType.
enum AchievementType {
    kFeatAchievement = 0,     // for the way in which a level was won
    kLevelsAchievement = 1,   // this one and the next two belong to a location
    kDucksAchievement = 2,
    kExpertDucksAchievement = 3,
    kStampAchievement = 4   // three mystery ducks; the cards are filled one after the other
};

// Awards an achievement of this location that the player has earned but hasn't got yet; `isExpert`: one for
// its night levels. One at a time, since each is shown separately. False: there is none.
bool awardLocationAchievement(const std::string& location, bool isExpert);
// The same for feats and stamps, which belong to no location.
bool awardPlayAchievement();

float getShareOf(const Tessaro::AchievementRecord& achievement);   // reached by the player, 0 to 1

// False if it is hidden, or if the game lacks the levels for it.
bool canBeEarned(const Tessaro::AchievementRecord& achievement);

// How a level was won. rememberFeats() saves the feats; they are awarded later, on the map.
struct WonTry {
    bool isRush = false;
    int ducks = 0, ducksPossible = 0;
    int strokes = 0;
    int retries = 0;
    int seconds = 0, par = 0;
    int overflow = 0;   // drops beyond those that the friend needed
};
void rememberFeats(const WonTry& won);

int countMysteryDucks();   // mystery levels that are completed

}
