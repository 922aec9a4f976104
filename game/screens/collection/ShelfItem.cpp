/*
 * Gathers what the shelves show, by joining the game's fixed data with the player's progress. Each
 * list function makes new items on each call, so changes to an item are lost unless the progress
 * is stored too. The mark functions store it, and the next call reads it back as isOwned or isNew.
 * Items carry their heading as finished text, and rows are told apart by that text alone.
 */
#include "game/screens/collection/ShelfItem.h"

#include "engine/core/Message.h"
#include "engine/core/StringHelper.h"
#include "engine/data/AchievementManager.h"
#include "engine/data/DatabaseManager.h"
#include "engine/files/TextManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/Achievements.h"
#include "game/data/settings/PlayerSettings.h"

#include <algorithm>
#include <cctype>
#include <set>

namespace Fluvo::ShelfItems {

using Tessaro::AchievementManager;
using Tessaro::AchievementRecord;
using Tessaro::DatabaseIterator;

namespace {

constexpr const char* kSeenCount = "SeenAchievements";   // how many were earned at the last visit
constexpr const char* kCompanion = "MyDuckieID";         // the duck that accompanies the player
constexpr int kThingsOfAPlace = 3;
constexpr int kFirstPlaceWithThings = 2;

// Duck 7 has the key "SeenDuck7". ducks() reads it and markDuckSeen writes it, so both must use
// this function.
std::string seenKey(int duck) { return "SeenDuck" + std::to_string(duck); }

// The key of a location's name is its id in upper case, such as "LOCATION2".
std::string nameOf(std::string location) {
    // toupper is undefined for negative values, which a plain char can have, so the letters are
    // passed as unsigned char.
    std::ranges::transform(location, location.begin(), [](unsigned char c) { return std::toupper(c); });
    return Tessaro::TextManager::getString(location);
}

// An empty name belongs to no location and counts as present, so it closes no row.
bool isThere(const std::string& location) {
    return location.empty() || GameSettings::getLocationIDFromName(location) != -1;
}

// The picture on a duck's card: "duck_moss_card.png" for the icon "duck_moss.png".
std::string cardOf(const std::string& icon) { return icon.substr(0, icon.rfind('.')) + "_card.png"; }

// Removes the rows whose headings are in `closed`, since they can't be filled yet. Rows in which the player
// has something stay.
void keepRows(std::vector<ShelfItem>& items, const std::set<std::string>& closed) {
    // All headings with an owned item must be known before anything is removed, because that item
    // may come last in its row. If one of three finds in a closed row is owned, all three stay.
    std::set<std::string> begun;
    for (const ShelfItem& item : items)
        if (item.isOwned)
            begun.insert(item.heading);
    std::erase_if(items, [&](const ShelfItem& item) {
        return closed.contains(item.heading) && !begun.contains(item.heading);
    });
}

std::string headingOf(const AchievementRecord& achievement) {
    // The type is checked before the location, so a stamp achievement gets its own heading even if
    // it has a location.
    return achievement.achievementType == GameSettings::kStampAchievement
               ? Tessaro::TextManager::getString("MYSTERY_DUCK")
           : achievement.location.empty() ? Tessaro::TextManager::getString("EVERY_PLACE")
                                          : nameOf(achievement.location);
}

}

std::vector<ShelfItem> finds() {
    std::vector<ShelfItem> items;
    std::set<std::string> closed;
    DatabaseIterator row(kGameDatabase,
                         "SELECT CollectibleID, Name, Description, IconTexture, FullTexture,"
                         " LevelFile FROM CollectibleInfo WHERE Type = 0 ORDER BY CollectibleID");
    while (row.next()) {
        // The place follows from the position in the list: finds 0 to 2 belong to place 2, finds 3
        // to 5 to place 3. This needs the sorted query, and closed rows may be removed only after
        // the loop, or later finds would move to an earlier place.
        const int place = kFirstPlaceWithThings + int(items.size()) / kThingsOfAPlace;
        const std::string location = GameSettings::getLocationName(place);
        DataTableRow& progress = DataTableManager::getInstance()->getCollectibleRow(row.getIntAtIndex(0));
        ShelfItem item = {.id = row.getIntAtIndex(0),
                          .heading = nameOf(location),
                          .icon = row.getStringAtIndex(3),
                          .card = row.getStringAtIndex(4),
                          .name = row.getStringAtIndex(1),
                          .words = row.getStringAtIndex(2),
                          .isOwned = progress.getColumn("Unlocked").asBool(),
                          .level = row.getStringAtIndex(5)};
        item.isNew = item.isOwned && !progress.getColumn("Viewed").asBool();
        // The previous find may have got its level in the same way, so one level can serve several
        // finds in a row.
        if (item.level.empty() && !items.empty())   // then the previous find's level applies
            item.level = items.back().level;
        if (!isThere(location))
            closed.insert(item.heading);
        items.push_back(item);
    }
    keepRows(items, closed);
    return items;
}

std::vector<ShelfItem> ducks() {
    std::vector<ShelfItem> items;
    std::set<std::string> closed;
    DatabaseIterator row(kGameDatabase, "SELECT MyDuckiesInfoID, Name, Description, Texture, AchievementID"
                                        " FROM MyDuckiesInfo ORDER BY MyDuckiesInfoID");
    while (row.next()) {
        const std::string key = row.getStringAtIndex(4);
        const AchievementRecord* achievement = AchievementManager::getInstancePtr()->getAchievement(key);
        // A duck without an achievement record is listed at home, as are those of the first
        // location.
        const bool isAtHome = !achievement || achievement->location == "location1";
        ShelfItem item = {.id = row.getIntAtIndex(0),
                          .heading = isAtHome ? Tessaro::TextManager::getString("DUCKS_AT_HOME")
                                              : headingOf(*achievement),
                          .icon = row.getStringAtIndex(3),
                          .card = cardOf(row.getStringAtIndex(3)),
                          .name = row.getStringAtIndex(1),
                          .words = row.getStringAtIndex(2),
                          .wayThere = achievement ? achievement->preEarnedDescription : "",
                          .isOwned = key.empty() || (achievement && achievement->percentComplete >= 100),
                          .key = key};
        // A duck without a key is owned from the start and is therefore never shown as new.
        item.isNew = item.isOwned && !key.empty() && !GameSettings::getPlayerValue(seenKey(item.id)).asBool();
        // One duck that can't be earned closes the whole heading, but keepRows still keeps the row
        // if any duck in it is owned.
        if (achievement && !GameSettings::canBeEarned(*achievement))
            closed.insert(item.heading);
        items.push_back(item);
    }
    keepRows(items, closed);
    return items;
}

std::vector<ShelfItem> achievements() {
    std::vector<ShelfItem> items;
    for (const AchievementRecord& record : AchievementManager::getInstancePtr()->getAchievements()) {
        const bool isEarned = record.percentComplete >= 100;
        const std::string picture = "Achievements/" + record.image;
        // An earned achievement stays in the list even if it could no longer be earned. The id is
        // just the position in this list and can differ between calls, so key is what identifies
        // the achievement.
        if (isEarned || GameSettings::canBeEarned(record))
            items.push_back({.id = int(items.size()),
                             .heading = headingOf(record),
                             .icon = picture,
                             .card = picture,
                             .name = record.id,
                             .words = isEarned ? record.earnedDescription : record.preEarnedDescription,
                             .isOwned = isEarned,
                             .isNew = isEarned && !record.hasViewed,
                             .key = record.id});
    }
    return items;
}

std::vector<ShelfItem> agents() {
    std::vector<ShelfItem> items;
    DatabaseIterator row(kGameDatabase, "SELECT ID, Basename, GroupName, Unlocked, HasViewed"
                                        " FROM EvilObjectInfo ORDER BY ID");
    while (row.next()) {
        const std::string name = row.getStringAtIndex(1);
        const std::string key = Tessaro::StringHelper::toLowerCase(name);
        DataTableRow& progress = DataTableManager::getInstance()->agentProgress.getRow(row.getIntAtIndex(0));
        // Either source is enough: the fixed data can release an agent from the start, and the
        // player's progress can do so later.
        const bool isOwned = row.getBoolAtIndex(3) || progress.getColumn("Unlocked").asBool(),
                   wasSeen = row.getBoolAtIndex(4) || progress.getColumn("HasViewed").asBool();
        // A new agent still has its normal picture, while its card already has the evil one. For
        // the name "Bob", these are minion_normal_bob.png and minion_evil_bob.png; the keys of its
        // texts keep the capital letter.
        const std::string look = !isOwned ? "minion_shadow_" : wasSeen ? "minion_evil_" : "minion_normal_";
        items.push_back({.id = row.getIntAtIndex(0),
                         .heading = Tessaro::TextManager::getString(row.getStringAtIndex(2)),
                         .icon = look + key + ".png",
                         .card = "minion_evil_" + key + ".png",
                         .name = "NAME_" + name,
                         .words = "PERSONALITY_" + name,
                         .isOwned = isOwned,
                         .isNew = isOwned && !wasSeen,
                         .key = key});
    }
    return items;
}

// Writes to the player's progress, which agents() combines with the fixed data.
void markAgentSeen(int id) {
    DataTableRow& row = DataTableManager::getInstance()->agentProgress.getRow(id);
    row.getColumn("HasViewed") = true;
    row.save();
}

// Doesn't check isOwned, so the caller has to. The duck that already accompanies the player gets a
// plain card without the question.
Dialogue makeDuckCard(const ShelfItem& duck) {
    using Tessaro::TextManager::getString;
    Dialogue card = {.heading = getString(duck.name),
                     .words = getString(duck.words),
                     .picture = "/Fluvo/Textures/" + duck.card,
                     .duck = duck.id};
    if (GameSettings::getPlayerValue(kCompanion).asInt() != duck.id) {
        card.type = Dialogue::kYesOrNo;
        card.yes = getString("DUCK_COME_ALONG");
        card.no = getString("OK");
    }
    return card;
}

// The id sets the answer to this notice apart from that of a card opened on the shelf.
Dialogue makeNewDuckCard(const ShelfItem& duck) {
    Dialogue card = makeDuckCard(duck);
    card.id = Messages::kNewDuckNotice;
    card.words = Tessaro::TextManager::getString("DUCK_CAME_HOME") + "\n\n" + card.words;
    return card;
}

// The duck counts as seen whatever the answer is. Its id must be stored before the message goes
// out, because receivers such as Screen_Collectibles read it at once.
void meetDuck(int id, bool comesAlong) {
    markDuckSeen(id);
    if (!comesAlong)
        return;
    GameSettings::setPlayerValue(kCompanion, id);
    Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, Messages::kDuckChosen);
}

// With isSeen false, an owned duck that has a key is new again in the next list.
void markDuckSeen(int id, bool isSeen) { GameSettings::setPlayerValue(seenKey(id), isSeen); }

// Both conditions are needed. With five earned and two of them not viewed, a visit stores 5, and 5
// > 5 is false, so the button stays unmarked although two plates are still new. A sixth one marks
// it again.
bool hasNewAchievements() {
    const std::vector<ShelfItem> all = achievements();
    return std::ranges::any_of(all, &ShelfItem::isNew) &&
           std::ranges::count_if(all, &ShelfItem::isOwned) > GameSettings::getPlayerValue(kSeenCount).asInt();
}

// Leaves each record's hasViewed alone; only the count for hasNewAchievements changes.
void markAchievementsSeen() {
    GameSettings::setPlayerValue(kSeenCount, int(std::ranges::count_if(achievements(), &ShelfItem::isOwned)));
}

// Each part builds a whole list anew, so the later ones are skipped as soon as something new is
// found. Agents aren't considered.
bool isAnythingNew() {
    return hasNewAchievements() || std::ranges::any_of(finds(), &ShelfItem::isNew) ||
           std::ranges::any_of(ducks(), &ShelfItem::isNew);
}

}
