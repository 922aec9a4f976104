/*
 * Answers questions about the collection by combining content in the game database with the
 * player's own values. Each lookup runs a query, reads its first row and returns a default if
 * there is none. The player's side comes from player values and the agentProgress table, and only
 * addSynergyDuckStamp() writes to it. The functions for the special duck share two player values,
 * which hold the stamps of a single duck.
 */
#include "game/data/progress/Collection.h"

#include "engine/data/AchievementManager.h"
#include "engine/data/DatabaseManager.h"
#include "engine/files/TextManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/settings/PlayerSettings.h"
#include "host/Clock.h"

namespace Fluvo::GameSettings {

namespace {

using Tessaro::DatabaseIterator;
namespace TextManager = Tessaro::TextManager;

constexpr int kFullStamps = 3;

struct Query {
    const char* sql;
    // Used only if the query finds no row; a row with an empty text gives that empty text.
    const char* missing = "";
};

// In the order of CollectionText.
const Query kTexts[] = {
    {"SELECT Texture FROM MyDuckiesInfo WHERE MyDuckiesInfoID = ?", "PFD2_UI_icon_duckie_gubbo.png"},
    {"SELECT Name FROM MyDuckiesInfo WHERE MyDuckiesInfoID = ?"},
    {"SELECT AchievementID FROM MyDuckiesInfo WHERE MyDuckiesInfoID = ?"},
    {"SELECT Texture FROM MyDuckiesInfo WHERE AchievementID = ?"},
    {"SELECT Name FROM MyDuckiesInfo WHERE AchievementID = ?"},
    {"SELECT Texture FROM CollectibleInfo WHERE CollectibleID = ?"},
    {"SELECT Name FROM CollectibleInfo WHERE CollectibleID = ?"},
    {"SELECT Description FROM CollectibleInfo WHERE CollectibleID = ?"},
};

}

std::string getCollectionText(CollectionText text, const std::string& id) {
    // The enum's value is the index, so a new CollectionText needs its query at the same place in
    // kTexts.
    const Query& query = kTexts[int(text)];
    DatabaseIterator found(kGameDatabase, query.sql, {id});
    return found.next() ? found.getStringAtIndex(0) : query.missing;
}

std::string getMyDuckieHeaderKey(const std::string& id) {
    std::string name = getCollectionText(CollectionText::DuckName, id);
    // Cuts at the last underscore: "DUCK_GUBBO_NAME" becomes "DUCK_GUBBO_HEADER". A name without
    // one is kept whole, since rfind() then gives npos.
    return name.substr(0, name.rfind('_')) + "_HEADER";
}

std::string getCurrentMyDuckieTexture() {
    return getCollectionText(CollectionText::DuckTexture,
                             std::to_string(getPlayerValue("MyDuckieID").asInt()));
}

bool isEvilObjectUnlocked(int id) {
    DatabaseIterator found(kGameDatabase, "SELECT ID, Unlocked FROM EvilObjectInfo WHERE Basename = ?",
                           {std::to_string(id)});
    if (!found.next())
        return false;
    // The object is found by its Basename, but its progress is stored under the row's ID, so the
    // two numbers mustn't be swapped.
    DataTableRow& progress = DataTableManager::getInstance()->agentProgress.getRow(found.getIntAtIndex(0));
    return found.getBoolAtIndex(1) || progress.getColumn("Unlocked").asBool();
}

int countMyDuckiesWithAchievements() {
    int count = 0;
    for (DatabaseIterator duck(kGameDatabase, "SELECT AchievementID FROM MyDuckiesInfo"); duck.next();)
        count += Tessaro::AchievementManager::getInstancePtr()->getAchievement(duck.getStringAtIndex(0)) !=
                 nullptr;
    return count;
}

SynergyDuck getSynergyDuck() {
    // BETWEEN includes both ends, and the casts make it compare numbers even if the columns hold
    // texts.
    DatabaseIterator found(kGameDatabase,
                           "SELECT MyDuckieID, CAST(EndTime AS INTEGER) FROM SynergyDuckInfo WHERE ?1 BETWEEN"
                           " CAST(StartTime AS INTEGER) AND CAST(EndTime AS INTEGER) LIMIT 1",
                           {int(Host::Clock::unixTime())});
    if (!found.next())
        return {};
    int id = found.getIntAtIndex(0);
    // A full set of stamps hides the id but keeps the end time, so callers can still tell when the
    // period ends.
    return {getSynergyDuckStamp(id) == kFullStamps ? -1 : id, found.getIntAtIndex(1)};
}

int getSynergyDuckStamp(int id) {
    return getPlayerValue("SynergyDuckID").asInt() == id ? getPlayerValue("SynergyDuckStamp").asInt() : 0;
}

bool addSynergyDuckStamp(int id) {
    // Both reads come before the writes: once SynergyDuckID is replaced, the old duck's stamps
    // would count for the new one. For a new duck, successive calls return true, false, true, and
    // then false without a write.
    bool isNew = getPlayerValue("SynergyDuckID").asInt() != id;
    int stamps = getSynergyDuckStamp(id);
    if (stamps == kFullStamps)
        return false;
    setPlayerValue("SynergyDuckID", id);
    setPlayerValue("SynergyDuckStamp", stamps + 1);
    return isNew || stamps + 1 == kFullStamps;
}

BonusChallenge getBonusChallenge(int id) {
    DatabaseIterator found(
        kGameDatabase,
        "SELECT Available, LevelName, LevelRequirements, Desc FROM VexoChallengeInfo WHERE ID = ?", {id});
    if (!found.next())
        return {};
    return {found.getIntAtIndex(0) != 0, found.getStringAtIndex(1), found.getStringAtIndex(2),
            TextManager::getString(found.getStringAtIndex(3))};
}

std::string getLevelPackTitle(const std::string& packName) {
    DatabaseIterator pack(kGameDatabase,
                          "SELECT TitleText, SubtitleText FROM LevelPackInfo WHERE PackName = ?", {packName});
    if (!pack.next())
        return {};
    constexpr int kEuropeanFrench = 4;
    // French typography puts a space before the colon.
    const char* colon = TextManager::getCurrentLanguage() == kEuropeanFrench ? " : " : ": ";
    return TextManager::getString(pack.getStringAtIndex(0)) + colon +
           TextManager::getString(pack.getStringAtIndex(1));
}

std::string getLevelPackTitleByIndex(int index) {
    // Packs with a negative ID are skipped, and index 0 is the first of the others.
    DatabaseIterator pack(kGameDatabase, "SELECT PackName FROM LevelPackInfo WHERE ID >= 0 LIMIT 1 OFFSET ?",
                          {index});
    return pack.next() ? getLevelPackTitle(pack.getStringAtIndex(0)) : "BAD INDEX!";
}

}
