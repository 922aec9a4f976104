/*
 * Keeps the player's power-ups and visual hints in memory, and writes changes of counts and
 * unlocks through to their table rows. The EnableTutorial column links unlocking to the tutorial:
 * unlock() sets it, hasGift() reads it, and setTutorialEnabled() can clear it after the gift. An
 * empty column marks a power-up that was unlocked early, so it can still be introduced at its
 * proper level. reset() or reloadFromDatabase() must run before the counts and unlocks in memory
 * mean anything.
 */
#include "game/data/rewards/Inventory.h"

#include "game/data/DataTableManager.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/data/settings/PlayerSettings.h"

#include <algorithm>

namespace Fluvo {

namespace {

struct PowerupKeys {
    const char* title;         // key of the player's row
    const char* unlockLevel;   // key of the tuning value
};

// The index is the power-up's number, which also selects its entry in mPowerups, so the order must
// stay the same in both.
const PowerupKeys kPowerups[kPowerupTypeCount] = {{"VACUUM_POWERUP_NAME", "VaccumUnlockFromLevel"},
                                                  {"DROP_POWERUP_NAME", "DropUnlockFromLevel"},
                                                  {"ADAPTER_POWERUP_NAME", "AbsorberUnlockFromLevel"}};

DataTableRow& powerupRow(int powerup) {
    return DataTableManager::getInstance()->getPowerupRow(kPowerups[powerup].title);
}

DataTableRow& hintRow() { return DataTableManager::getInstance()->getHintRow("VISUAL_HINTS_NAME"); }

// A damaged file may hold any number.
int readCount(DataTableRow& row) {
    // A stored -5 is read as 0, and 20000 as 9999.
    constexpr int kMost = 9999;
    return std::clamp(row.getColumn("Count").asInt(), 0, kMost);
}

void write(DataTableRow& row, const char* column, const Tessaro::Property& value) {
    row.getColumn(column) = value;
    row.save();
}

}

void PowerupInventory::reset() {
    mPowerups = {};
    reloadFromDatabase();
    for (Powerup& powerup : mPowerups)
        powerup.previousCount = powerup.count;
}

void PowerupInventory::reloadFromDatabase() {
    for (int i = 0; i < kPowerupTypeCount; ++i) {
        mPowerups[i].unlocked = powerupRow(i).getColumn("Unlocked").asBool();
        // unlock() sets EnableTutorial. If that is empty, the power-up was unlocked before its level.
        mPowerups[i].earlyUnlocked =
            mPowerups[i].unlocked && powerupRow(i).getColumn("EnableTutorial").asString().empty();
        mPowerups[i].count = readCount(powerupRow(i));
        mPowerups[i].unlockLevel = int(GameSettings::getTuningValue(kPowerups[i].unlockLevel));
    }
}

// Foretells what checkUnlocksForLevel() would bring, but changes nothing. A locked power-up with
// order 12 and unlock level 10 counts even if the player owns none. In a challenge it doesn't
// count, even if they own two.
bool PowerupInventory::hasAny(const std::string& levelID, LevelType type) const {
    const int order =
        DataTableManager::getInstance()->getLevelInfoRow(levelID).getColumn("LevelOrder").asInt();
    const bool canUnlock = type != kChallengeLevel && GameSettings::levelExists(levelID);
    const bool isFarther = GameSettings::getLevelLocation(levelID) != "location1";
    for (int i = 0; i < kPowerupTypeCount; ++i) {
        const Powerup& powerup = mPowerups[i];
        const bool unlocksHere = canUnlock && (isFarther || order >= powerup.unlockLevel);
        const bool isLocked = !powerup.unlocked && type == kChallengeLevel;   // challenges unlock nothing
        if ((powerup.unlocked ? hasGift(i) : unlocksHere) || (powerup.count > 0 && !isLocked))
            return true;
    }
    return false;
}

// Orders are compared only in location 1; any other location unlocks everything and introduces
// nothing. With order 12 and unlock levels 5, 10 and 20, the first two are unlocked and 1 is
// returned, as the last new one wins. The first keeps its gift for later. A second call returns
// -1, because unlock() then returns false.
int PowerupInventory::checkUnlocksForLevel(const std::string& levelID, LevelType type) {
    if (type == kChallengeLevel)
        return -1;
    if (GameSettings::getLevelLocation(levelID) != "location1") {
        for (int i = 0; i < kPowerupTypeCount; ++i)
            unlock(i);
        return -1;
    }
    int order = DataTableManager::getInstance()->getLevelInfoRow(levelID).getColumn("LevelOrder").asInt();
    int due = -1;
    for (int i = 0; i < kPowerupTypeCount; ++i) {
        Powerup& powerup = mPowerups[i];
        if (order >= powerup.unlockLevel) {
            if (unlock(i))
                due = i;
        } else if (powerup.count >= 1 && !powerup.unlocked) {
            // EnableTutorial isn't touched here, so there is no gift yet, and reloadFromDatabase()
            // can still tell that this unlock was early.
            powerup.unlocked = powerup.earlyUnlocked = true;
            write(powerupRow(i), "Unlocked", true);
        }
    }
    return due;
}

bool PowerupInventory::unlock(int i) {
    // A power-up that was unlocked early passes, so it gets its introduction now. For others,
    // setting EnableTutorial again would bring a second gift.
    if (mPowerups[i].unlocked && !mPowerups[i].earlyUnlocked)
        return false;
    mPowerups[i].unlocked = true;
    mPowerups[i].earlyUnlocked = false;
    // Not saved by itself: write() saves the same row right after, with both columns.
    powerupRow(i).getColumn("Unlocked") = true;
    write(powerupRow(i), "EnableTutorial", true);
    return true;
}

int PowerupInventory::getCount(int powerup) const { return std::max(mPowerups[powerup].count, 0); }

void PowerupInventory::addCount(int i, int amount) {
    Powerup& powerup = mPowerups[i];
    // Starts from getCount(), so a count below 0 isn't carried on: after -1, adding 1 gives 1.
    powerup.previousCount = getCount(i);
    powerup.count = powerup.previousCount + amount;
    powerup.countChanged = true;
    write(powerupRow(i), "Count", powerup.count);
}

// Changes aren't added up. If the count goes from 3 to 4 and then to 5 before this call, it
// reports 4 and 5.
bool PowerupInventory::takeCountChange(int i, int& before, int& after) {
    if (!mPowerups[i].countChanged)
        return false;
    before = mPowerups[i].previousCount;
    after = mPowerups[i].count;
    mPowerups[i].countChanged = false;
    return true;
}

void PowerupInventory::setAllSelected(bool selected) {
    for (Powerup& powerup : mPowerups)
        powerup.selected = selected;
}

void PowerupInventory::setAllTutorialShown(bool shown) {
    for (Powerup& powerup : mPowerups)
        powerup.tutorialShown = shown;
}

void PowerupInventory::setTutorialEnabled(int i, bool enabled) {
    write(powerupRow(i), "EnableTutorial", enabled);
}

bool PowerupInventory::hasGift(int i) const { return powerupRow(i).getColumn("EnableTutorial").asBool(); }

void HintInventory::reset() {
    *this = {};
    reloadFromDatabase();
}

void HintInventory::reloadFromDatabase() { mCount = readCount(hintRow()); }

int HintInventory::getCount() const { return std::max(mCount, 0); }

void HintInventory::addCount(int amount) {
    mCount += amount;
    write(hintRow(), "Count", mCount);
}

// Uses the player's current place, as markShown() does, so both must be called while that place is
// the level in question.
bool HintInventory::isShown() const { return mShownIn.contains(GameSettings::playerPlace().level); }

void HintInventory::markShown() {
    mAvailable = false;
    mShownIn.insert(GameSettings::playerPlace().level);
}

namespace GameSettings {

PowerupInventory& powerups() {
    static PowerupInventory sPowerups;
    return sPowerups;
}

HintInventory& hints() {
    static HintInventory sHints;
    return sHints;
}

}

}
