#pragma once

#include <cstdint>
#include <string>

namespace Fluvo::GameSettings {

// What the player collects besides the ducks of a level: rare ducks, and things found in the soil.

// Texts of the content by their row's id; empty where there is no such row.
enum class CollectionText {
    DuckTexture,              // by duck id; the plain duck where it is unknown
    DuckName,                 // key
    DuckAchievement,          //
    AchievementDuckTexture,   // by achievement id
    AchievementDuckName,      //
    CollectibleTexture,       // by collectible id
    CollectibleName,          //
    CollectibleDescription,   //
};
std::string getCollectionText(CollectionText text, const std::string& id);

std::string getMyDuckieHeaderKey(const std::string& id);   // its name key ends in _HEADER instead
std::string getCurrentMyDuckieTexture();                   // of the one that the player has chosen
int countMyDuckiesWithAchievements();
bool isEvilObjectUnlocked(int id);   // things found in levels of Vexo's

// Now and then a duck is special for some days. The player stamps it three times.
struct SynergyDuck {
    int id = -1;   // none, or stamped already
    std::int64_t end = -1;
};
SynergyDuck getSynergyDuck();
int getSynergyDuckStamp(int id);
bool addSynergyDuckStamp(int id);   // true for the first and the last

// A level of the bonus story. One that nobody wrote is described as "ERR".
struct BonusChallenge {
    bool isAvailable = true;
    std::string levelName, requirements;
    std::string description = "ERR";
};
BonusChallenge getBonusChallenge(int id);

std::string getLevelPackTitle(const std::string& packName);
std::string getLevelPackTitleByIndex(int index);

}
