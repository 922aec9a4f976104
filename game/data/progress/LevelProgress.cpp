/*
 * Reads and changes what the player has achieved, kept as columns in rows of the player's tables.
 * Progress of a single level goes through getLevelProgress() and changeLevelProgress(), which turn
 * its row into a LevelProgress and back, so nothing is cached here between calls. A win enters at
 * winLevel(), which saves completion and ducks first, since new ducks may open a gate, and only
 * then unlocks the levels that follow. Questions about a location or its night are answered by
 * going through its levels and looking up the progress of each.
 */
#include "game/data/progress/LevelProgress.h"

#include "engine/core/Message.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/Gates.h"
#include "game/data/settings/PlayerSettings.h"

#include <algorithm>
#include <tuple>

namespace Fluvo {

// Limits the ducks, since a damaged file may hold any number and the map animates each duck.
LevelProgress LevelProgress::of(const DataTableRow& row) {
    // A saved 12 is read as 10, and a saved -3 as 0.
    constexpr int kMostDucks = 10;   // no level has more
    auto progress = Tessaro::fromProperties<LevelProgress>(row.getValues());
    progress.ducks = std::clamp(progress.ducks, 0, kMostDucks);
    progress.ducksAnimated = std::clamp(progress.ducksAnimated, 0, kMostDucks);
    return progress;
}

namespace GameSettings {

namespace {

const char* const kFirstLevel = "s_new_beginnings";

DataTableManager& tables() { return *DataTableManager::getInstance(); }

// Number of the level's location, and its place there. Later levels have greater values.
std::tuple<int, int> placeOf(const std::string& levelID) {
    // Tuples compare their first part first, so {3, 1} is later than {2, 9}.
    DataTableRow& level = tables().getLevelInfoRow(levelID);
    return {getLocationNumber(level.getColumn("Location").asString()), level.getColumn("LevelOrder").asInt()};
}

// True if the location has levels whose ids are in this column, and the player has all their ducks.
bool areAllDucksCollected(const std::string& location, const char* idColumn) {
    // Stays false if no row has an id in the column, so a location without expert levels doesn't
    // count as fully collected.
    bool any = false;
    for (DataTableRow* level : tables().levelInfo.getRows()) {
        if (level->getColumn("Location").asString() != location)
            continue;
        const std::string& id = level->getColumn(idColumn).asString();
        if (id.empty())
            continue;
        any = true;
        // An expert version is measured against the DucksPossible of its normal level, since both
        // share this row.
        if (getLevelDucksCollected(id) != level->getColumn("DucksPossible").asInt())
            return false;
    }
    return any;
}

// The test gets the row of the normal level, even when the question is about its expert version.
bool isAnyLevel(const std::string& location, auto test) {
    return !tables()
                .levelInfo
                .getRowsWhere([&](DataTableRow& level) {
                    return level.getColumn("Location").asString() == location && test(level);
                })
                .empty();
}

// Call this after the win's ducks are saved, so that a gate they have just opened no longer holds
// back the next level.
void unlockLevelsAfter(const std::string& levelID) {
    const auto isBehindClosedGate = [](const std::string& id) {
        const std::optional<LevelPlacementRecord> level = findLevel(id);
        // A level without a placement record has no gate here, and so isn't held back.
        const Gate* gate = level ? GateManager::getInstancePtr()->findGateByLevel(*level) : nullptr;
        return gate && !gate->isOpen();
    };
    for (const std::string& next : {getNextLevel(levelID), getChallengeLevel(levelID)})
        if (!next.empty() && !isLevelUnlocked(next) && !isBehindClosedGate(next))
            unlockLevel(next);
}

// Remembers the furthest level. Expert and mystery versions and challenges don't count.
void updateLevelProgress(const std::string& levelID) {
    if (!levelExists(levelID) ||
        tables().getLevelInfoRow(levelID).getColumn("LevelType").asString() == "challenge")
        return;
    const std::string highest = getPlayerText("HighestLevelID");
    // The comparison is strict, so replaying the furthest level, or an earlier one, saves nothing.
    if (highest.empty() || placeOf(highest) < placeOf(levelID))
        setPlayerValue("HighestLevelID", getGlobalLevelNumber(levelID), levelID);
}

void setLevelCompleted(const std::string& levelID, int ducks) {
    // Completion is saved before the ducks, because new ducks send a message, and its receivers
    // should find the level completed.
    changeLevelProgress(levelID, [](LevelProgress& level) { level.isCompleted = true; });
    setLevelDucksCollected(levelID, ducks);
}

void setLevelBestTime(const std::string& levelID, int seconds) {
    // A best time of 0 means none yet, so any measured time replaces it. After that, 35 replaces
    // 40, but 50 doesn't.
    const int best = getLevelProgress(levelID).bestSeconds;
    if (seconds > 0 && (best == 0 || seconds < best))
        changeLevelProgress(levelID, [&](LevelProgress& level) { level.bestSeconds = seconds; });
}

}

LevelProgress getLevelProgress(const std::string& levelID) {
    return LevelProgress::of(tables().getLevelProgressRow(levelID));
}

// The callback edits a copy of the progress. Only columns whose text differs afterwards are put
// into the row, which is then saved, even if nothing changed.
void changeLevelProgress(const std::string& levelID, const std::function<void(LevelProgress&)>& change) {
    DataTableRow& row = tables().getLevelProgressRow(levelID);
    LevelProgress progress = LevelProgress::of(row);
    // Must be taken before the change, from the limited values. A damaged count of 12 is 10 in
    // both lists, so the row keeps its 12 until the ducks really change.
    const Tessaro::PropertyList before = Tessaro::toProperties(progress);
    change(progress);
    for (const auto& [column, value] : Tessaro::toProperties(progress))
        if (value.asString() != before[column].asString())
            row.getColumn(column) = value;
    row.save();
}

bool isLevelCompleted(const std::string& levelID) { return getLevelProgress(levelID).isCompleted; }
bool isLevelUnlocked(const std::string& levelID) { return getLevelProgress(levelID).isUnlocked; }
int getLevelDucksCollected(const std::string& levelID) { return getLevelProgress(levelID).ducks; }

void unlockLevel(const std::string& levelID) {
    changeLevelProgress(levelID, [](LevelProgress& level) { level.isUnlocked = true; });
}
void setLevelDisplayed(const std::string& levelID) {
    changeLevelProgress(levelID, [](LevelProgress& level) { level.isDisplayed = true; });
}
void setVideoPlayed(const std::string& levelID) {
    changeLevelProgress(levelID, [](LevelProgress& level) { level.hasPlayedVideo = true; });
}

int setLevelDucksCollected(const std::string& levelID, int ducks) {
    // With a best of 2, winning 3 returns 1 and saves; winning 1 returns -1 and leaves both the
    // row and the total alone.
    const int gain = ducks - getLevelDucksCollected(levelID);
    if (gain > 0) {
        changeLevelProgress(levelID, [&](LevelProgress& level) { level.ducks = ducks; });
        tellDucksChanged();
    }
    return gain;
}

void winLevel(const std::string& levelID, const LevelWin& win) {
    if (win.isComplete) {
        setLevelCompleted(levelID, win.ducks);
        updateLevelProgress(levelID);
    }
    // A win that was saved before ends here, so it isn't counted as another finish, and its time
    // isn't compared again.
    if (!win.isNew)
        return;
    changeLevelProgress(levelID, [](LevelProgress& level) { ++level.timesFinished; });
    setLevelBestTime(levelID, win.seconds);
    unlockLevelsAfter(levelID);
}

bool isLocationCompleted(const std::string& location) {
    const std::vector<LevelPlacementRecord> levels = getLevelsOfLocation(location);
    // all_of() is true for an empty list, so without the first check an unknown location would
    // count as completed.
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
    // Turns false again once openNight() has set the flag. A location without any expert level
    // never becomes due.
    return isExpertModeAvailable() && !isNightOpen(location) && isLocationCompleted(location) &&
           isAnyLevel(location, [](DataTableRow& level) {
               return !level.getColumn("ExpertModeLevelID").asString().empty();
           });
}

bool isNightOpen(const std::string& location) { return getPlayerValue("Night_" + location).asBool(); }
bool isNightUnseen(const std::string& location) {
    // The first visit unlocks all levels of the night.
    return isNightOpen(location) && !isAnyLevel(location, [](DataTableRow& level) {
               const std::string& id = level.getColumn("ExpertModeLevelID").asString();
               return !id.empty() && isLevelUnlocked(id);
           });
}
void openNight(const std::string& location) { setPlayerValue("Night_" + location, 1); }

std::string getLastPlayedLevel() {
    // The last played level goes first, then the furthest one. An id that no longer belongs to a
    // level is passed over.
    for (const char* saved : {"LastPlayedNormalLevel", "FurtherestNormalLevel"})
        if (const std::string level = getPlayerText(saved); levelExists(level))
            return level;
    return kFirstLevel;
}

std::string getLocationToPlay() {
    const auto exists = [](const std::string& location) { return !getLevelsOfLocation(location).empty(); };
    const auto hasLevelsLeft = [&](const std::string& location) {
        // Levels behind a closed gate at the location's start don't count as left.
        return exists(location) && !isLocationCompleted(location) &&
               GateManager::getInstancePtr()->isLocationOpen(location);
    };
    const std::string last = getLevelLocation(getLastPlayedLevel());
    // If location 2 is finished but 3 is open and unfinished, this still returns location 2.
    if (hasLevelsLeft(last) || hasLevelsLeft(getLocationName(getLocationNumber(last) + 1)))
        return last;
    // The search starts at the first location and ends at the first number without levels, so
    // location numbers must have no gaps.
    for (int number = 1; exists(getLocationName(number)); ++number)
        if (hasLevelsLeft(getLocationName(number)))
            return getLocationName(number);
    return last;
}

void setLastPlayedLevel(const std::string& levelID) {
    setPlayerValue("LastPlayedNormalLevel", getGlobalLevelNumber(levelID), levelID);
}

void setFurthestNormalLevel(const std::string& levelID) {
    setPlayerValue("FurtherestNormalLevel", getGlobalLevelNumber(levelID), levelID);
}

void tellDucksChanged() {
    // Receivers run before the new total is saved, so they can't rely on NumDucksCollected yet.
    Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGateMessages, Messages::kDucksChanged);
    setPlayerValue("NumDucksCollected", tables().getTotalDucksCollected());
}

bool isCollectibleUnlocked(int id) { return tables().getCollectibleRow(id).getColumn("Unlocked").asBool(); }

void unlockCollectible(int id) {
    DataTableRow& row = tables().getCollectibleRow(id);
    row.getColumn("Unlocked") = true;
    row.save();
}

bool shouldShowSmartPowerupTip(const std::string& levelID) {
    DataTableRow& level = tables().getLevelInfoRow(levelID);
    // Without data for the level, three ducks are assumed; without the setting below, one finish
    // is enough. Then 2 ducks after one finish show the tip, but 3 ducks never do.
    int possible = level.isNew() ? 3 : level.getColumn("DucksPossible").asInt();
    DataTableRow& required = tables().getPlayerDataRow("SmartPowerupRetryReq");
    int finishes = required.isNew() ? 1 : required.getColumn("EventValue").asInt();
    const LevelProgress progress = getLevelProgress(levelID);
    return progress.ducks < possible && progress.timesFinished >= finishes;
}

}

}
