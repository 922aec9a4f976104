#pragma once

#include "engine/core/Fields.h"

#include <functional>
#include <string>
#include <string_view>

namespace Tessaro {
class DataTableRow;
}

namespace Fluvo {

// What the player has achieved in one level. To save another value, add a member and its line in `list`. The
// value may only improve, see isLowerBetter().
struct LevelProgress {
    bool isUnlocked = false;
    bool isDisplayed = false;   // the map has shown that the level is unlocked
    bool isCompleted = false;
    int ducks = 0;           // the most that were won at once
    int ducksAnimated = 0;   // how many of them have flown to the map's counter
    int timesFinished = 0;
    int bestSeconds = 0;           // the shortest time of a win; 0: none yet
    bool hasPlayedVideo = false;   // the film before the level

    // Each value, with the column in which it is saved.
    void list(auto&& field) {
        field("Unlocked", isUnlocked);
        field("Displayed", isDisplayed);
        field("Completed", isCompleted);
        field("DucksCollected", ducks);
        field("DucksAnimated", ducksAnimated);
        field("TimesFinished", timesFinished);
        field("PlayTime", bestSeconds);
        field("HasPlayedVideo", hasPlayedVideo);
    }

    // A value in the player's file is never replaced by a worse one. In most columns, the higher value is
    // better. This returns true for those where it is the lower one, and 0 means that there is no value yet.
    static bool isLowerBetter(std::string_view column) { return column == "PlayTime"; }

    static LevelProgress of(const Tessaro::DataTableRow& row);
};

// What a win brought.
struct LevelWin {
    int ducks = 0;
    int seconds = 0;          // 0: not measured
    bool isComplete = true;   // false: the level isn't completed yet, since its strange duck is missing
    bool isNew = true;        // false: this win is saved already, but now it has more ducks
};

namespace GameSettings {

// Every change is saved at once.
LevelProgress getLevelProgress(const std::string& levelID);
void changeLevelProgress(const std::string& levelID, const std::function<void(LevelProgress&)>& change);

bool isLevelCompleted(const std::string& levelID);
bool isLevelUnlocked(const std::string& levelID);
int getLevelDucksCollected(const std::string& levelID);
void unlockLevel(const std::string& levelID);
void setLevelDisplayed(const std::string& levelID);
void setVideoPlayed(const std::string& levelID);
// Returns the gain over the earlier best, which may be negative.
int setLevelDucksCollected(const std::string& levelID, int ducks);

// Saves a win, if it is better than the earlier ones. Unlocks the next level and this level's challenge,
// unless they are behind a closed gate. Remembers the furthest level.
void winLevel(const std::string& levelID, const LevelWin& win);

void resetProgress();   // deletes all progress, but keeps the settings

bool isLocationCompleted(const std::string& location);   // challenges don't count
bool isLocationFirstLevelUnlocked(const std::string& location);
bool hasCompletedExpertLevel(const std::string& location);
bool areAllLocationDucksCollected(const std::string& location);
bool areAllExpertDucksCollected(const std::string& location);   // of levels that have an expert version

// At night, a location has other levels. Its night is due once the location is completed, and opens once the
// player has been told about it.
bool isNightDue(const std::string& location);
bool isNightOpen(const std::string& location);
bool isNightUnseen(const std::string& location);   // it is open, but the player hasn't been there yet
void openNight(const std::string& location);

std::string getLastPlayedLevel();
void setLastPlayedLevel(const std::string& levelID);
void setFurthestNormalLevel(const std::string& levelID);
// The location of the last played level. If no levels are left there and in the next one, the first that has
// some.
std::string getLocationToPlay();

void tellDucksChanged();   // gates may open now; also saves the total

bool isCollectibleUnlocked(int collectibleID);
void unlockCollectible(int collectibleID);

// True if the player has finished the level often enough, without all ducks, to be offered a power-up.
bool shouldShowSmartPowerupTip(const std::string& levelID);

}

}
