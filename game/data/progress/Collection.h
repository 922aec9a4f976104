#pragma once

#include <cstdint>
#include <string>

namespace Fluvo::GameSettings {

// What the player collects besides the ducks of levels: rare ducks, and things found in the soil.

// Texts of the content tables, by the id of a row. Empty if there is no such row.
enum class CollectionText {
    DuckTexture,              // by duck id; the plain duck if it is unknown
    DuckName,                 // by duck id; a text key
    DuckAchievement,          // by duck id
    AchievementDuckTexture,   // by achievement id
    AchievementDuckName,      // by achievement id; a text key
    CollectibleTexture,       // by collectible id
    CollectibleName,          // by collectible id; a text key
    CollectibleDescription,   // by collectible id; a text key
};
std::string getCollectionText(CollectionText text, const std::string& id);

std::string getMyDuckieHeaderKey(const std::string& id);   // its name's key, with HEADER as the last word
std::string getCurrentMyDuckieTexture();                   // of the duck that the player has chosen
int countMyDuckiesWithAchievements();
bool isEvilObjectUnlocked(int id);   // for things in the levels of the second story

// From time to time, one duck is special for some days. The player can collect three stamps for it.
struct SynergyDuck {
    int id = -1;   // -1: there is none, or it has all its stamps
    std::int64_t end = -1;
};
SynergyDuck getSynergyDuck();
int getSynergyDuckStamp(int id);
bool addSynergyDuckStamp(int id);   // true if this is the duck's first or last stamp

// A level of the bonus story. If its id is unknown, the description is "ERR".
struct BonusChallenge {
    bool isAvailable = true;
    std::string levelName, requirements;
    std::string description = "ERR";
};
BonusChallenge getBonusChallenge(int id);

std::string getLevelPackTitle(const std::string& packName);
std::string getLevelPackTitleByIndex(int index);

}
