#pragma once

#include "game/data/Kinds.h"

#include <array>
#include <string>

namespace Fluvo {

// The player's power-ups. Counts and unlocks are saved at once; the rest lasts for a level.
class PowerupInventory {
public:
    void reset();                // from the player's rows, nothing selected
    void reloadFromDatabase();   // the saved part alone

    // Before a level: unlocks what is due there. Answers the power-up whose introduction is due, or -1.
    int checkUnlocksForLevel(const std::string& levelID, LevelType type);
    bool unlock(int powerup);
    bool isUnlocked(int powerup) const { return mPowerups[powerup].unlocked; }
    bool hasAny(const std::string& levelID, LevelType type) const;   // owned, or given in that level
    int getUnlockLevel(int powerup) const { return mPowerups[powerup].unlockLevel; }

    int getCount(int powerup) const;
    void addCount(int powerup, int amount);
    void useOne(int powerup) { addCount(powerup, -1); }
    bool takeCountChange(int powerup, int& before, int& after);   // true once after each change

    bool isSelected(int powerup) const { return mPowerups[powerup].selected; }
    void setSelected(int powerup, bool selected) { mPowerups[powerup].selected = selected; }
    void setAllSelected(bool selected);
    bool isTutorialShown(int powerup) const { return mPowerups[powerup].tutorialShown; }
    void setTutorialShown(int powerup, bool shown) { mPowerups[powerup].tutorialShown = shown; }
    void setAllTutorialShown(bool shown);
    void setTutorialEnabled(int powerup, bool enabled);
    bool isTutorialEnabled(int powerup) const;   // it is unlocked, and not explained yet
    bool isEmpty(int powerup) const { return mPowerups[powerup].count <= 0; }

private:
    struct Powerup {
        int unlockLevel = 0;
        bool unlocked = false;
        bool earlyUnlocked = false;   // owned before its level came
        int count = 0;
        int previousCount = 0;
        bool countChanged = false;
        bool selected = false;
        bool tutorialShown = false;
    };
    std::array<Powerup, kPowerupTypeCount> mPowerups;
};

// The visual hint, the one kind of hint that is counted.
class HintInventory {
public:
    void reset();                // from the player's row, nothing in use
    void reloadFromDatabase();   // the saved part alone
    int getCount() const;
    void addCount(int amount);
    void useOne() { addCount(-1); }

    bool isAvailable() const { return mAvailable; }
    void setAvailable(bool available) { mAvailable = available; }
    bool isInUse() const { return mInUse; }
    void setInUse(bool inUse) { mInUse = inUse; }
    bool isShown() const { return mShown; }   // paid for in this level: showing it again is free
    void markShown();
    void clearShown() { mShown = false; }
    bool isEmpty() const { return !mShown && mCount == 0; }

private:
    int mCount = 0;
    bool mAvailable = false;
    bool mInUse = false;
    bool mShown = false;
};

namespace GameSettings {

PowerupInventory& powerups();
HintInventory& hints();

}

}
