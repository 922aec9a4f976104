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
    kStampAchievement = 4   // the first needs three mystery ducks, each further one three more
};

// Awards one achievement of this location that the player has earned but not received yet. `isExpert` selects
// those for the night levels. Call it again for the next one, since each is shown separately. False: there is
// none left.
bool awardLocationAchievement(const std::string& location, bool isExpert);
// Awards an achievement for a feat or for stamps, in the same way. These belong to no location.
bool awardPlayAchievement();

// How much of the achievement the player has reached, 0 to 1.
float getShareOf(const Tessaro::AchievementRecord& achievement);

// False if the achievement is hidden, or if the game lacks the levels for it.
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

int countMysteryDucks();   // number of completed mystery levels

}
