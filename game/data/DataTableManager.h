#pragma once

#include "engine/core/Message.h"
#include "engine/data/DataTable.h"

#include <optional>
#include <string>
#include <vector>

namespace Fluvo {

using Tessaro::DataTable;
using Tessaro::DataTableRow;

enum Database { kGameDatabase = 1000, kPlayerTables = 1001, kLevelDatabase = 1002 };

// All tables of the game: content from the two databases, and the player's progress, which is kept in memory
// and saved by ProgressStore. Functions that return a row create an empty one if nothing is stored. Rows are
// read when they are first needed; openDatabases() must have been called by then. Only one manager may exist
// at a time.
class DataTableManager : Tessaro::MessageReceiver {
public:
    DataTableManager();
    ~DataTableManager() override;

    static DataTableManager* getInstance();   // null until start-up has created it

    // Content. The .sql files in content/Fluvo/Data describe the columns.
    DataTable levelInfo{{"LevelInfo", "ID", kLevelDatabase}};
    DataTable overworldMapInfo{{"OverworldMapInfo", "LocationName", kGameDatabase}};
    DataTable achievements{{"Achievements", "ID", kGameDatabase}};
    DataTable settings{{"Settings", "Name", kGameDatabase}};
    DataTable gateInfo{{"GateInfo", "ID", kGameDatabase}};
    DataTable energySettings{{"EnergySystemSettings", "Name", kGameDatabase}};
    DataTable mysteryDuckSettings{{"MysteryDuckSettings", "Name", kGameDatabase}};
    DataTable socialSettings{{"SocialSettings", "Name", kGameDatabase}};
    DataTable unlockRewards{{"UnlockRewardInfo", "RewardID", kGameDatabase}};
    DataTable currencyPacks{{"BurstlyCurrencyInfo", "Burstly_RewardID", kGameDatabase}};

    // The player's progress.
    DataTable playerData{{"PlayerData", "EventName", {"EventValue", "EventStringValue"}}};
    DataTable levelProgress;   // its columns are those of LevelProgress, which is easier to use
    DataTable overworldMapProgress{{"OverworldMapInfo", "LocationName", std::vector<std::string>{}}};
    DataTable achievementProgress{{"Achievements", "ID", {"PercentComplete", "HasViewed"}}};
    DataTable playerSettings{{"Settings", "Name", {"Value"}}};
    DataTable gateProgress{{"GateInfo", "ID", {"HasPaidToUnlock", "Shown"}}};
    DataTable gateTickets{{"GateTickets", "ID", {"GateID", "SenderFacebookID"}}};
    DataTable gateVideoAds{{"GateVideoAds", "ID", {"GateID", "LastTimeVideoAdsWatched"}}};
    DataTable collectibles{{"CollectibleInfo", "ID", {"Unlocked", "Viewed", "Animated"}}};
    DataTable hints{{"HintInfo", "Title", {"Count"}}};
    DataTable powerups{{"PowerupInfo", "Title", {"Unlocked", "Count", "EnableTutorial"}}};
    DataTable burstlySettings{{"BurstlySettings", "Name", {"ID", "Value"}}};
    DataTable socialAchievements{{"SocialAchievements", "FacebookID", {"SentEnergy", "Tapped"}}};
    DataTable videoAds{{"VideoAds", "ID", {"Status"}}};
    DataTable levelPackProgress{{"LevelPackInfo", "PackName", {"Unlocked"}}};
    DataTable agentProgress{{"EvilObjectInfo", "ID", {"Unlocked", "HasViewed"}}};
    DataTable bonusProgress{{"VexoChallengeInfo", "ID", {"Completed", "TimesPlayed", "TimesCompleted"}}};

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
    // Counts the ducks of all versions of all levels, even of levels that the game no longer has.
    int getTotalDucksCollected();
    int getExpertDucksCollectedInLocation(const std::string& location);
    int getHighestUnlockedLevelNumber();   // 0: none; cached, since every logged event contains it

    // Add a level or a gate from a location file. Values of a level for which there is no column are ignored.
    void addLevelRow(const Tessaro::PropertyList& values);
    DataTableRow& addGateRow(const std::string& location, const Tessaro::PropertyList& values);

private:
    bool messageRx(Tessaro::Message& message) override;
    std::vector<DataTable*> _tables();

    DataTable mGatesFromFiles;
    std::optional<int> mHighestUnlocked;   // empty: must be counted again
};

}
