#pragma once

#include "engine/core/PropertyList.h"
#include "game/data/Kinds.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Fluvo {

// A level as the level database describes it.
struct LevelPlacementRecord {
    std::string id, location, levelName, fileName;
    Character character = kGubbo;
    LevelType levelType = kNormalLevel;
    Tessaro::Vector2 mapPosition;      // as stored
    Tessaro::Vector2 placedPosition;   // on this screen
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
std::vector<LevelPlacementRecord> getLevelsOfLocation(const std::string& location);   // in their order
Tessaro::Vector2 placeOnMap(Tessaro::Vector2 stored);   // in screens: x follows the shape of this one
bool levelExists(const std::string& levelID);
// Lost things lie in later levels alone: behind the fifth of the second location. (By their names:
// "location10" stands before "location2".)
bool hasLostThings(const std::string& location, int levelOrder);

std::string getLevelLocation(const std::string& levelID);   // "location1" when unknown
int getGlobalLevelNumber(const std::string& levelID);       // counted over all locations; -1 when unknown
int countLevelsBefore(const std::string& location);
int getLocationIDFromName(const std::string& location);   // -1 when there is none

// The level that follows in its location, or belongs to it. Empty when there is none.
std::string getNextLevel(const std::string& levelID);
std::string getChallengeLevel(const std::string& levelID);
std::string getMysteryLevel(const std::string& levelID);

// The ducks of all levels behind each gate. From those before it a gate's price is made.
std::map<int, int> getDucksPossibleByGate();

// "Level 1-4"
std::string getLevelAbbreviation(int first, int second, bool isBonus, bool withLevelWord);
std::string getLevelHeading(int number, bool isNight);   // "Level 14", "Level N-14"; empty without a number

}

}
