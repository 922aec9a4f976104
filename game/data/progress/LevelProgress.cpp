#include "game/data/progress/LevelProgress.h"

#include "engine/core/Message.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/Gates.h"
#include "game/data/settings/PlayerSettings.h"

#include <algorithm>
#include <tuple>
#include <utility>

namespace Fluvo::GameSettings {

namespace {

using Tessaro::Property;

const char* const kFirstLevel = "s_new_beginnings";

DataTableManager& tables() { return *DataTableManager::getInstance(); }

Property& progressOf(const std::string& levelID, const char* column) {
    return tables().getLevelProgressRow(levelID).getColumn(column);
}

void setProgress(const std::string& levelID, const char* column, const Property& value) {
    progressOf(levelID, column) = value;
    tables().getLevelProgressRow(levelID).save();
}

// Number of the level's location, and its place there. Later levels have greater values.
std::tuple<int, int> placeOf(const std::string& levelID) {
    DataTableRow& level = tables().getLevelInfoRow(levelID);
    return {getLocationNumber(level.getColumn("Location").asString()), level.getColumn("LevelOrder").asInt()};
}

// `levelID` is the name of the column with the ids of the levels to check. True if the location has such
// levels and the player has all their ducks.
bool areAllDucksCollected(const std::string& location, const char* levelID) {
    bool any = false;
    for (DataTableRow* level : tables().levelInfo.getRows()) {
        if (level->getColumn("Location").asString() != location)
            continue;
        const std::string& id = level->getColumn(levelID).asString();
        if (id.empty())
            continue;
        any = true;
        if (getLevelDucksCollected(id) != level->getColumn("DucksPossible").asInt())
            return false;
    }
    return any;
}

bool isAnyLevel(const std::string& location, auto test) {
    return !tables()
                .levelInfo
                .getRowsWhere([&](DataTableRow& level) {
                    return level.getColumn("Location").asString() == location && test(level);
                })
                .empty();
}

}

bool isLevelCompleted(const std::string& levelID) { return progressOf(levelID, "Completed").asBool(); }
bool isLevelUnlocked(const std::string& levelID) { return progressOf(levelID, "Unlocked").asBool(); }
int getLevelDucksCollected(const std::string& levelID) {
    return progressOf(levelID, "DucksCollected").asInt();
}
void unlockLevel(const std::string& levelID) { setProgress(levelID, "Unlocked", true); }
void setLevelDisplayed(const std::string& levelID) { setProgress(levelID, "Displayed", true); }

void setVideoPlayed(const std::string& levelID) { setProgress(levelID, "HasPlayedVideo", true); }

void unlockLevelsAfter(const std::string& levelID) {
    const auto isBehindClosedGate = [](const std::string& id) {
        const std::optional<LevelPlacementRecord> level = findLevel(id);
        const Gate* gate = level ? GateManager::getInstancePtr()->findGateByLevel(*level) : nullptr;
        return gate && !gate->isOpen();
    };
    for (const std::string& next : {getNextLevel(levelID), getChallengeLevel(levelID)})
        if (!next.empty() && !isLevelUnlocked(next) && !isBehindClosedGate(next))
            unlockLevel(next);
}

void updateLevelProgress(const std::string& levelID) {
    setProgress(levelID, "Completed", true);
    // Expert and mystery versions and challenges don't count for the furthest level.
    if (!levelExists(levelID) ||
        tables().getLevelInfoRow(levelID).getColumn("LevelType").asString() == "challenge")
        return;
    std::string highest = getPlayerText("HighestLevelID");
    if (highest.empty() || placeOf(highest) < placeOf(levelID))
        setPlayerValue("HighestLevelID", getGlobalLevelNumber(levelID), levelID);
}

int setLevelDucksCollected(const std::string& levelID, int ducks) {
    int gain = ducks - getLevelDucksCollected(levelID);
    if (gain > 0) {
        setProgress(levelID, "DucksCollected", ducks);
        tellDucksChanged();
    }
    return gain;
}

int setLevelCompleted(const std::string& levelID, int ducks) {
    setProgress(levelID, "Completed", true);
    return std::max(0, setLevelDucksCollected(levelID, ducks));
}

void setLevelBestTime(const std::string& levelID, int seconds) {
    int best = progressOf(levelID, "PlayTime").asInt();
    if (best == 0 || seconds < best)   // 0: no time yet
        setProgress(levelID, "PlayTime", seconds);
}

bool isLocationCompleted(const std::string& location) {
    const std::vector<LevelPlacementRecord> levels = getLevelsOfLocation(location);
    return !levels.empty() && std::ranges::all_of(levels, [](const LevelPlacementRecord& level) {
        return level.levelType == kChallengeLevel || isLevelCompleted(level.id);
    });
}

bool isLocationFirstLevelUnlocked(const std::string& location) {
    return isAnyLevel(location, [](DataTableRow& level) {
        return level.getColumn("LevelOrder").asInt() == 1 && isLevelUnlocked(level.getKey().asString());
    });
}

bool hasCompletedExpertLevel(const std::string& location) {
    return isAnyLevel(location, [](DataTableRow& level) {
        const std::string& id = level.getColumn("ExpertModeLevelID").asString();
        return !id.empty() && isLevelCompleted(id);
    });
}

bool areAllLocationDucksCollected(const std::string& location) {
    return areAllDucksCollected(location, "ID");
}
bool areAllExpertDucksCollected(const std::string& location) {
    return areAllDucksCollected(location, "ExpertModeLevelID");
}

bool isNightDue(const std::string& location) {
    return isExpertModeAvailable() && !isNightOpen(location) && isLocationCompleted(location) &&
           isAnyLevel(location, [](DataTableRow& level) {
               return !level.getColumn("ExpertModeLevelID").asString().empty();
           });
}

bool isNightOpen(const std::string& location) { return getPlayerValue("Night_" + location).asBool(); }
void openNight(const std::string& location) { setPlayerValue("Night_" + location, 1); }

std::string getLastPlayedLevel() {
    for (const char* saved : {"LastPlayedNormalLevel", "FurtherestNormalLevel"})
        if (const std::string level = getPlayerText(saved); levelExists(level))
            return level;
    return kFirstLevel;
}

void setLastPlayedLevel(const std::string& levelID) {
    setPlayerValue("LastPlayedNormalLevel", getGlobalLevelNumber(levelID), levelID);
}

void setFurthestNormalLevel(const std::string& levelID) {
    setPlayerValue("FurtherestNormalLevel", getGlobalLevelNumber(levelID), levelID);
}

void tellDucksChanged() {
    Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGateMessages, Messages::kDucksChanged);
}

bool isCollectibleUnlocked(int id) { return tables().getCollectibleRow(id).getColumn("Unlocked").asBool(); }

void unlockCollectible(int id) {
    DataTableRow& row = tables().getCollectibleRow(id);
    row.getColumn("Unlocked") = true;
    row.save();
}

bool shouldShowSmartPowerupTip(const std::string& levelID) {
    DataTableRow& level = tables().getLevelInfoRow(levelID);
    int possible = level.isNew() ? 3 : level.getColumn("DucksPossible").asInt();
    DataTableRow& required = tables().getPlayerDataRow("SmartPowerupRetryReq");
    int finishes = required.isNew() ? 1 : required.getColumn("EventValue").asInt();
    return getLevelDucksCollected(levelID) < possible &&
           progressOf(levelID, "TimesFinished").asInt() >= finishes;
}

}
