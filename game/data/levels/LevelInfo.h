#pragma once

#include "engine/core/PropertyList.h"
#include "game/data/Kinds.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Fluvo {

// A row of the level database.
struct LevelPlacementRecord {
    std::string id, location, levelName, fileName;
    Character character = kGubbo;
    LevelType levelType = kNormalLevel;
    Tessaro::Vector2 mapPosition;      // as stored
    Tessaro::Vector2 placedPosition;   // adapted by placeOnMap()
    int ducksPossible = 0;
    int gateID = -1;
    std::string texture;
    int levelOrder = 0;
    std::string description, mysteryLevelID, shortDescription, expertModeLevelID;
    int challengeOrder = -1;
    std::string videoType;
    bool hasLoginDuck = false;
};

namespace GameSettings {

std::optional<LevelPlacementRecord> findLevel(const std::string& levelID);
std::vector<LevelPlacementRecord> getLevelsOfLocation(const std::string& location);   // sorted by LevelOrder
std::vector<LevelPlacementRecord> getAllLevels();   // one location after another
// Positions on maps are stored as fractions of a screen with the shape 3:4. Returns such a position as
// fractions of this screen.
Tessaro::Vector2 placeOnMap(Tessaro::Vector2 stored);
bool levelExists(const std::string& levelID);
// True from the sixth level of "location2" on.
bool hasLostThings(const std::string& location, int levelOrder);

std::string getLevelLocation(const std::string& levelID);   // "location1" if unknown
int getGlobalLevelNumber(const std::string& levelID);       // counted over all locations; -1 if unknown
int countLevelsBefore(const std::string& location);
std::string getLocationName(int number);                  // "location12" for 12
int getLocationNumber(const std::string& location);       // 12 for "location12", 0 for other names
int getLocationIDFromName(const std::string& location);   // -1 if there is none

// Ids of the next level in the same location, of the level's challenge and of its mystery version. Empty if
// there is none.
std::string getNextLevel(const std::string& levelID);
std::string getChallengeLevel(const std::string& levelID);
std::string getMysteryLevel(const std::string& levelID);

// For each gate's id, the number of ducks in the levels from this gate to the next. The number of ducks that
// a gate requires is calculated from the ducks of all earlier gates.
std::map<int, int> getDucksPossibleByGate();

// "Level 1 4" for 0 and 3, or "Level Night 4" for a bonus level, with or without the word "Level". The text
// DASH stands between the numbers; a real dash looked like a subtraction.
std::string getLevelAbbreviation(int first, int second, bool isBonus, bool withLevelWord);
std::string getLevelHeading(int number, bool isNight);   // "Level 14", "Night 14"; empty without a number

}

}
