#pragma once

#include <string>

namespace Fluvo::GameSettings {

// The player's progress. Every change is saved at once.

bool isLevelCompleted(const std::string& levelID);
bool isLevelUnlocked(const std::string& levelID);
int getLevelDucksCollected(const std::string& levelID);
void unlockLevel(const std::string& levelID);
void setLevelDisplayed(const std::string& levelID);
void setVideoPlayed(const std::string& levelID);   // the film before the level
// Unlocks the next level and the challenge that belongs to this one, unless they are behind a closed gate.
void unlockLevelsAfter(const std::string& levelID);

// After a win: marks the level as completed. Unless it is a challenge, it may become the furthest level.
void updateLevelProgress(const std::string& levelID);
// Returns the gain over the earlier best, which may be negative.
int setLevelDucksCollected(const std::string& levelID, int ducks);
int setLevelCompleted(const std::string& levelID, int ducks);     // marks the level as completed, too
void setLevelBestTime(const std::string& levelID, int seconds);   // saved only if it is better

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
void openNight(const std::string& location);

std::string getLastPlayedLevel();
void setLastPlayedLevel(const std::string& levelID);
void setFurthestNormalLevel(const std::string& levelID);

void tellDucksChanged();   // gates may open now

bool isCollectibleUnlocked(int collectibleID);
void unlockCollectible(int collectibleID);

// True if the player has finished the level often enough, without all ducks, to be offered a power-up.
bool shouldShowSmartPowerupTip(const std::string& levelID);

}
