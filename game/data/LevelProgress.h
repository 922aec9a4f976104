#pragma once

#include <string>

namespace Fluvo::GameSettings {

// What the player has reached. Every change is saved at once.

bool isLevelCompleted(const std::string& levelID);
bool isLevelUnlocked(const std::string& levelID);
int getLevelDucksCollected(const std::string& levelID);
void unlockLevel(const std::string& levelID);
void setLevelDisplayed(const std::string& levelID);
void setVideoPlayed(const std::string& levelID);   // the film before it
// The next one, unless a closed gate lies before it, and the challenge that belongs to the level.
void unlockLevelsAfter(const std::string& levelID);

// After a level was won: completed, and the furthest one unless it is a challenge.
void updateLevelProgress(const std::string& levelID);
int setLevelDucksCollected(const std::string& levelID, int ducks);   // the gain over the best so far
int setLevelCompleted(const std::string& levelID, int ducks);        // both
void setLevelBestTime(const std::string& levelID, int seconds);      // kept when it is better

void resetProgress();   // all of it: a new player, with the settings of the old one

bool isLocationCompleted(const std::string& location);   // but for challenges
bool isLocationFirstLevelUnlocked(const std::string& location);
bool hasCompletedExpertLevel(const std::string& location);
bool areAllLocationDucksCollected(const std::string& location);
bool areAllExpertDucksCollected(const std::string& location);   // where levels have expert versions

// A location has a night with levels of its own, once it is completed and the player was told.
bool isNightDue(const std::string& location);
bool isNightOpen(const std::string& location);
void openNight(const std::string& location);

std::string getLastPlayedLevel();
void setLastPlayedLevel(const std::string& levelID);
void setFurthestNormalLevel(const std::string& levelID);

int getNumDucksCollected();
void setNumDucksCollected(int ducks);   // tells gates and counters
void addDucksCollected(int ducks);
void recountDucksCollected();

bool isCollectibleUnlocked(int collectibleID);
void unlockCollectible(int collectibleID);

// The player has tried long enough to be offered a power-up.
bool shouldShowSmartPowerupTip(const std::string& levelID);

}
