/*
 * Owns the tables, answers counts over their rows and reacts to messages about them. Content and
 * progress may share a table name, such as LevelInfo, but are separate tables here. The highest
 * unlocked level is cached: a message about an unlocked level can raise it in place, while new
 * level values, dropped rows, reloaded content and changed progress empty it, so that the next
 * query counts again.
 */
#include "game/data/DataTableManager.h"

#include "engine/core/Assert.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/Gates.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/data/rewards/Inventory.h"

#include <algorithm>

namespace Fluvo {

namespace {

using Tessaro::Property;
using Tessaro::PropertyList;

// For mGatesFromFiles, whose rows come from addGateRow() and not from one of the content
// databases.
constexpr int kNoDatabase = -1;

DataTableManager* sInstance = nullptr;

template <class Rows, class Value> int sum(const Rows& rows, Value value) {
    int total = 0;
    for (DataTableRow* row : rows)
        total += value(*row);
    return total;
}

}

DataTableManager::DataTableManager()
    : MessageReceiver(Tessaro::kGameMessages),
      levelProgress({"LevelInfo", "ID", Tessaro::keysOf<LevelProgress>()}),
      mGatesFromFiles({"GateInfo", "ID", kNoDatabase}) {
    // Two managers at a time would share sInstance, and the first one destroyed would set it to
    // null for the other.
    TESSARO_ASSERT(sInstance == nullptr);
    sInstance = this;
}

DataTableManager::~DataTableManager() {
    GateManager::destroyInstance();   // gates have pointers to rows
    sInstance = nullptr;
}

DataTableManager* DataTableManager::getInstance() { return sInstance; }

// The tables that messageRx() goes through to restore, drop or reload rows; one that is missing
// here is passed over by all three. mGatesFromFiles is not in the list, so gates from location
// files stay as they are when content is reloaded.
std::vector<DataTable*> DataTableManager::_tables() {
    return {&levelInfo,
            &overworldMapInfo,
            &achievements,
            &settings,
            &gateInfo,
            &energySettings,
            &mysteryDuckSettings,
            &socialSettings,
            &unlockRewards,
            &currencyPacks,
            &playerData,
            &levelProgress,
            &overworldMapProgress,
            &achievementProgress,
            &playerSettings,
            &gateProgress,
            &gateTickets,
            &gateVideoAds,
            &collectibles,
            &hints,
            &powerups,
            &burstlySettings,
            &socialAchievements,
            &videoAds,
            &levelPackProgress,
            &agentProgress,
            &bonusProgress};
}

std::vector<DataTableRow*> DataTableManager::getLevelsInLocationUpToOrder(int order,
                                                                          const std::string& location) {
    return levelInfo.getRowsWhere([&](DataTableRow& level) {
        // The limit is included: with order 3, a level whose LevelOrder is 3 is still returned.
        return level.getColumn("LevelOrder").asInt() <= order &&
               level.getColumn("Location").asString() == location;
    });
}

std::vector<DataTableRow*> DataTableManager::getCompletedLevelProgressRows() {
    return levelProgress.getRowsWhere(
        [](DataTableRow& level) { return LevelProgress::of(level).isCompleted; });
}

int DataTableManager::getTotalDucksCollected() {
    return sum(levelProgress.getRows(), [](DataTableRow& level) { return LevelProgress::of(level).ducks; });
}

int DataTableManager::getExpertDucksCollectedInLocation(const std::string& location) {
    return sum(levelInfo.getRows(), [&](DataTableRow& level) {
        if (level.getColumn("Location").asString() != location)
            return 0;
        // The expert version has an id of its own, under which its ducks are kept. The location,
        // however, is read from the row of the normal level, so the way leads from there to the
        // expert id.
        return GameSettings::getLevelDucksCollected(level.getColumn("ExpertModeLevelID").asString());
    });
}

int DataTableManager::getHighestUnlockedLevelNumber() {
    // Tests whether there is a value, not whether it is above 0: a cached 0 means that no level is
    // unlocked and is returned like any other number.
    if (mHighestUnlocked)
        return *mHighestUnlocked;
    int highest = 0;
    for (DataTableRow* level : levelInfo.getRows())
        if (GameSettings::isLevelUnlocked(level->getKey().asString()))
            highest = std::max(highest, GameSettings::getGlobalLevelNumber(level->getKey().asString()));
    mHighestUnlocked = highest;
    return highest;
}

// Values are compared as text, and the row is saved only if one differs. Adding the same level
// again therefore neither writes to the database nor empties the cache.
void DataTableManager::addLevelRow(const PropertyList& values) {
    DataTableRow& row = getLevelInfoRow(values.getString("ID"));
    bool isNews = false;
    for (const auto& [column, value] : values)
        if (row.hasColumn(column) && row.getColumn(column).asString() != value.asString()) {
            row.getColumn(column) = value;
            isNews = true;
        }
    if (!isNews)
        return;
    row.save();
    mHighestUnlocked.reset();
}

DataTableRow& DataTableManager::addGateRow(const std::string& location, const PropertyList& values) {
    DataTableRow& gate = mGatesFromFiles.getRow(values.getString("ID"));
    gate.setValues(values);
    // Set after the other values, so that the location passed in wins over one that the file may
    // contain.
    gate.getColumn("Location") = location;
    return gate;
}

bool DataTableManager::messageRx(Tessaro::Message& message) {
    switch (message.id) {
    // An unlocked level can only raise the maximum, so there is no need to count again: with 12
    // cached, unlocking level 15 makes it 15, and unlocking level 8 leaves it at 12. An empty
    // cache stays empty, because a single level says nothing about the others.
    case Tessaro::kRowChanged:
        if (mHighestUnlocked && message.properties.getString("_tableName") == "LevelInfo" &&
            Tessaro::fromProperties<LevelProgress>(message.properties).isUnlocked)
            mHighestUnlocked = std::max(
                *mHighestUnlocked, GameSettings::getGlobalLevelNumber(message.properties.getString("_key")));
        return false;
    // The message carries the columns of the row together with its table name and key. Those two
    // are read first and then removed from the copy, so that only real columns reach setValues().
    case Tessaro::kRowRestored: {
        std::string name = message.properties.getString("_tableName");
        Property key = message.properties.getString("_key");
        PropertyList values = message.properties;
        values.removeValueForKey("_tableName");
        values.removeValueForKey("_key");
        // The name alone is not enough, since LevelInfo, Settings and others name both a content
        // table and a progress table. ofPlayer() keeps restored progress out of the content.
        for (DataTable* table : _tables())
            if (table->getDescription().ofPlayer() && table->getDescription().name == name)
                table->getRow(key).setValues(values);
        return true;
    }
    case Tessaro::kDropPlayerRows:
        mHighestUnlocked.reset();
        for (DataTable* table : _tables())
            table->dropMessageRows();
        return false;
    case Tessaro::kReloadContent:
        mHighestUnlocked.reset();
        for (DataTable* table : _tables())
            table->reloadDatabaseRows();
        return false;
    // Besides the cache, objects that keep a state of their own must follow the new rows. The
    // energy system is replaced by a fresh one, which forgets whether it was full, and powerups
    // and hints are loaded again.
    case Tessaro::kProgressChanged:
        mHighestUnlocked.reset();
        GameSettings::tellDucksChanged();
        GameSettings::energySystem() = {};
        GameSettings::powerups().reloadFromDatabase();
        GameSettings::hints().reloadFromDatabase();
        return false;
    default:
        return false;
    }
}

}
