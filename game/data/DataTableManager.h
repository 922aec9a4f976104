#pragma once

#include "engine/core/Message.h"
#include "engine/data/DataTable.h"

#include <string>
#include <vector>

namespace Fluvo {

using Tessaro::DataTable;
using Tessaro::DataTableRow;

enum Database { kGameDatabase = 1000, kPlayerTables = 1001, kLevelDatabase = 1002 };

// All tables of the game: content from the two databases, and the player's progress, which lives in memory
// and in the ProgressStore. A row is there for every key that is asked for; where nothing is stored it is
// empty. One manager exists at a time. It opens nothing: rows are read when they are first wanted.
class DataTableManager : Tessaro::MessageReceiver {
public:
    DataTableManager();
    ~DataTableManager() override;

    static DataTableManager* getInstance();   // null before the start-up made it

    // Content.
    DataTable levelInfo, overworldMapInfo, achievements, settings, gateInfo;
    DataTable energySettings, mysteryDuckSettings, socialSettings, unlockRewards, currencyPacks;
    // The player's progress.
    DataTable playerData, levelProgress, overworldMapProgress, achievementProgress, playerSettings;
    DataTable gateProgress, gateTickets, gateVideoAds, collectibles, hints, powerups;
    DataTable burstlySettings, socialAchievements, videoAds;

    DataTableRow& getPlayerDataRow(const std::string& key) { return playerData.getRow(key); }
    DataTableRow& getLevelInfoRow(const std::string& levelID) { return levelInfo.getRow(levelID); }
    DataTableRow& getLevelProgressRow(const std::string& levelID) { return levelProgress.getRow(levelID); }
    DataTableRow& getPlayerSettingsRow(const std::string& name) { return playerSettings.getRow(name); }
    DataTableRow& getStaticSettingsRow(const std::string& name) { return settings.getRow(name); }
    DataTableRow& getCollectibleRow(int id) { return collectibles.getRow(id); }
    DataTableRow& getHintRow(const std::string& title) { return hints.getRow(title); }
    DataTableRow& getPowerupRow(const std::string& title) { return powerups.getRow(title); }
    DataTableRow& getBurstlySettingsRow(const std::string& name) { return burstlySettings.getRow(name); }
    DataTableRow& getAchievementRow(const std::string& id) { return achievements.getRow(id); }
    DataTableRow& getAchievementProgressRow(const std::string& id) { return achievementProgress.getRow(id); }

    std::vector<DataTableRow*> getLevelsInLocationUpToOrder(int order, const std::string& location);
    std::vector<DataTableRow*> getCompletedLevelProgressRows();
    int getTotalDucksCollected();          // over all levels played
    int getDucksCollectedForAllLevels();   // over the levels that the game has now
    int getExpertDucksCollectedInLocation(const std::string& location);
    int getHighestUnlockedLevelNumber();   // 0 when none is unlocked

    // A gate that a location file describes instead of the table.
    DataTableRow& addGateRow(const std::string& location, const Tessaro::PropertyList& values);

private:
    bool messageRx(Tessaro::Message& message) override;
    std::vector<DataTable*> _tables();

    DataTable mGatesFromFiles;
};

}
