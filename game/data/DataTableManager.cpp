#include "game/data/DataTableManager.h"

#include "engine/core/Assert.h"
#include "game/data/EnergySystem.h"
#include "game/data/Inventory.h"
#include "game/data/LevelInfo.h"
#include "game/data/LevelProgress.h"
#include "host/Clock.h"

#include <algorithm>

namespace Fluvo {

namespace {

using Tessaro::Property;
using Tessaro::PropertyList;
using Tessaro::TableColumn;
using Tessaro::TableDescription;

constexpr auto Text = Property::String;
constexpr auto Bool = Property::Bool;
constexpr auto Int = Property::Int;
constexpr auto Float = Property::Float;
constexpr auto Vector = Property::Vector;

constexpr int kNoDatabase = -1;

DataTableManager* sInstance = nullptr;

// Column numbers are used all over the game: new columns go to the end.
TableDescription content(const char* name, int keyColumn, std::vector<TableColumn> columns,
                         int database = kGameDatabase) {
    return {name, database, keyColumn, std::move(columns)};
}

TableDescription player(const char* name, std::vector<TableColumn> columns, int keyColumn = 0) {
    return {name, kPlayerTables, keyColumn, std::move(columns), true};
}

std::vector<TableColumn> namedValues() { return {{"ID", Int}, {"Name", Text}, {"Value", Text}}; }

int ducksOf(DataTableRow& progress) { return progress.getColumn("DucksCollected").asInt(); }

template <class Rows, class Value> int sum(const Rows& rows, Value value) {
    int total = 0;
    for (DataTableRow* row : rows)
        total += value(*row);
    return total;
}

}

DataTableManager::DataTableManager()
    : MessageReceiver(Tessaro::kGameMessages), levelInfo(content("LevelInfo", 0,
                                                                 {{"ID", Text},
                                                                  {"Location", Text},
                                                                  {"LevelName", Text},
                                                                  {"FileName", Text},
                                                                  {"Character", Text},
                                                                  {"LevelType", Text},
                                                                  {"MapPosition", Vector},
                                                                  {"DucksPossible", Int},
                                                                  {"Texture", Text},
                                                                  {"GateID", Int},
                                                                  {"LevelOrder", Int},
                                                                  {"Description", Text},
                                                                  {"MysteryLevelID", Text},
                                                                  {"ShortDescription", Text},
                                                                  {"ExpertModeLevelID", Text},
                                                                  {"ChallengeOrder", Int},
                                                                  {"VideoType", Text},
                                                                  {"HasLoginDuck", Bool}},
                                                                 kLevelDatabase)),
      overworldMapInfo(content("OverworldMapInfo", 1,
                               {{"LocationID", Int},
                                {"LocationName", Text},
                                {"BackgroundTexture", Text},
                                {"BackgroundLockedTexture", Text},
                                {"Layer", Int},
                                {"ParallaxValue", Vector},
                                {"Position", Vector},
                                {"AspectRatio", Vector},
                                {"Size", Vector},
                                {"AspectBasis", Text},
                                {"RewardID", Int},
                                {"PlayButtonOffset", Vector}})),
      achievements(content("Achievements", 0,
                           {{"ID", Text},
                            {"Hidden", Bool},
                            {"PreEarnedDescription", Text},
                            {"EarnedDescription", Text},
                            {"Image", Text},
                            {"SortingGroup", Int},
                            {"FacebookDescription", Text},
                            {"LevelFile", Text},
                            {"GameCenterVisible", Bool},
                            {"AchievementType", Int},
                            {"Location", Text}})),
      settings(content("Settings", 1, {{"SettingsID", Int}, {"Name", Text}, {"Value", Int}})),
      gateInfo(content("GateInfo", 0,
                       {{"ID", Int},
                        {"IsMiniGate", Bool},
                        {"Location", Text},
                        {"DuckCount", Int},
                        {"TicketCount", Int},
                        {"Position", Vector},
                        {"Texture", Text},
                        {"RewardID", Int},
                        {"LevelOrder", Int},
                        {"IAPInternalID", Text},
                        {"IsConstructionGate", Bool}})),
      energySettings(content("EnergySystemSettings", 1, namedValues())),
      mysteryDuckSettings(content("MysteryDuckSettings", 1, namedValues())),
      socialSettings(content("SocialSettings", 1, namedValues())),
      unlockRewards(content("UnlockRewardInfo", 0,
                            {{"RewardID", Int},
                             {"Energy", Int},
                             {"TextHint", Int},
                             {"VisualHint", Int},
                             {"Vaccum", Int},
                             {"Prefill", Int},
                             {"Adapter", Int}})),
      currencyPacks(content("BurstlyCurrencyInfo", 0,
                            {{"Burstly_RewardID", Int},
                             {"Burstly_TextHint", Int},
                             {"Burstly_VisualHint", Int},
                             {"Burstly_Vaccum", Int},
                             {"Burstly_Prefill", Int},
                             {"Burstly_Adapter", Int},
                             {"Burstly_LevelID", Text}})),
      playerData(
          player("PlayerData", {{"EventName", Text}, {"EventValue", Int}, {"EventStringValue", Text}})),
      levelProgress(player("LevelInfo", {{"ID", Text},
                                         {"Unlocked", Bool},
                                         {"Displayed", Bool},
                                         {"Completed", Bool},
                                         {"DucksCollected", Int},
                                         {"TimesFinished", Int},
                                         {"DucksAnimated", Int},
                                         {"HasPlayedVideo", Bool},
                                         {"PlayTime", Int}})),
      overworldMapProgress(player("OverworldMapInfo", {{"LocationName", Text}})),
      achievementProgress(
          player("Achievements", {{"ID", Text}, {"PercentComplete", Float}, {"HasViewed", Bool}})),
      playerSettings(player("Settings", {{"Name", Text}, {"Value", Int}})),
      gateProgress(player("GateInfo", {{"ID", Text}, {"HasPaidToUnlock", Bool}, {"Shown", Bool}})),
      gateTickets(player("GateTickets", {{"ID", Text}, {"GateID", Text}, {"SenderFacebookID", Text}})),
      gateVideoAds(
          player("GateVideoAds", {{"ID", Text}, {"GateID", Text}, {"LastTimeVideoAdsWatched", Int}})),
      collectibles(
          player("CollectibleInfo", {{"ID", Int}, {"Unlocked", Bool}, {"Viewed", Bool}, {"Animated", Bool}})),
      hints(player("HintInfo", {{"Title", Text}, {"Count", Int}})),
      powerups(player("PowerupInfo",
                      {{"Title", Text}, {"Unlocked", Bool}, {"Count", Int}, {"EnableTutorial", Bool}})),
      burstlySettings(player("BurstlySettings", namedValues(), 1)),
      socialAchievements(
          player("SocialAchievements", {{"FacebookID", Text}, {"SentEnergy", Int}, {"Tapped", Int}})),
      videoAds(player("VideoAds", {{"ID", Text}, {"Status", Int}})),
      mGatesFromFiles({"GateInfo", kNoDatabase, 0, gateInfo.getDescription().columns}) {
    TESSARO_ASSERT(sInstance == nullptr);
    sInstance = this;
}

DataTableManager::~DataTableManager() { sInstance = nullptr; }

DataTableManager* DataTableManager::getInstance() { return sInstance; }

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
            &videoAds};
}

std::vector<DataTableRow*> DataTableManager::getLevelsInLocationUpToOrder(int order,
                                                                          const std::string& location) {
    return levelInfo.getRowsWhere([&](DataTableRow& level) {
        return level.getColumn("LevelOrder").asInt() <= order &&
               level.getColumn("Location").asString() == location;
    });
}

std::vector<DataTableRow*> DataTableManager::getCompletedLevelProgressRows() {
    return levelProgress.getRowsWhere(
        [](DataTableRow& level) { return level.getColumn("Completed").asBool(); });
}

int DataTableManager::getTotalDucksCollected() {
    return sum(levelProgress.getRows(), [](DataTableRow& level) { return ducksOf(level); });
}

int DataTableManager::getDucksCollectedForAllLevels() {
    return sum(levelInfo.getRows(),
               [&](DataTableRow& level) { return ducksOf(levelProgress.getRow(level.getKey())); });
}

int DataTableManager::getExpertDucksCollectedInLocation(const std::string& location) {
    return sum(levelInfo.getRows(), [&](DataTableRow& level) {
        if (level.getColumn("Location").asString() != location)
            return 0;
        return ducksOf(levelProgress.getRow(level.getColumn("ExpertModeLevelID")));
    });
}

int DataTableManager::getHighestUnlockedLevelNumber() {
    int highest = 0;
    for (DataTableRow* level : levelInfo.getRows())
        if (levelProgress.getRow(level->getKey()).getColumn("Unlocked").asBool())
            highest = std::max(highest, GameSettings::getGlobalLevelNumber(level->getKey().asString()));
    return highest;
}

DataTableRow& DataTableManager::addGateRow(const std::string& location, const PropertyList& values) {
    DataTableRow& gate = mGatesFromFiles.getRow(values.getString("ID"));
    gate.setValues(values);
    gate.getColumn("Location") = location;
    return gate;
}

bool DataTableManager::messageRx(Tessaro::Message& message) {
    switch (message.id) {
    case Tessaro::kRowRestored: {
        std::string name = message.properties.getString("_tableName");
        Property key = message.properties.getString("_key");
        PropertyList values = message.properties;
        values.removeValueForKey("_tableName");
        values.removeValueForKey("_key");
        for (DataTable* table : _tables())
            if (table->getDescription().ofPlayer && table->getDescription().name == name)
                table->getRow(key).setValues(values);
        return true;
    }
    case Tessaro::kDropPlayerRows:
        for (DataTable* table : _tables())
            table->dropMessageRows();
        return false;
    case Tessaro::kReloadContent:
        for (DataTable* table : _tables())
            table->reloadDatabaseRows();
        return false;
    case Tessaro::kProgressChanged:
        GameSettings::recountDucksCollected();
        GameSettings::energySystem().update(Host::Clock::unixTime());
        GameSettings::powerups().reloadFromDatabase();
        return false;
    default:
        return false;
    }
}

}
