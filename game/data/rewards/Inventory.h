#pragma once

#include "game/data/Kinds.h"

#include <array>
#include <set>
#include <string>

namespace Fluvo {

// The player's power-ups. Counts and unlocks are saved at once; the other values are for one level only.
class PowerupInventory {
public:
    void reset();                // reads the player's rows and clears everything else
    void reloadFromDatabase();   // only the saved values

    // Call it before a level. It unlocks the power-ups that are due and returns the one that must be
    // introduced, or -1.
    int checkUnlocksForLevel(const std::string& levelID, LevelType type);
    bool unlock(int powerup);
    bool isUnlocked(int powerup) const { return mPowerups[powerup].unlocked; }
    // True if the player owns a power-up or gets one in this level.
    bool hasAny(const std::string& levelID, LevelType type) const;
    int getUnlockLevel(int powerup) const { return mPowerups[powerup].unlockLevel; }

    int getCount(int powerup) const;
    void addCount(int powerup, int amount);
    void useOne(int powerup) { addCount(powerup, -1); }
    bool takeCountChange(int powerup, int& before, int& after);   // returns true once after each change

    bool isSelected(int powerup) const { return mPowerups[powerup].selected; }
    void setSelected(int powerup, bool selected) { mPowerups[powerup].selected = selected; }
    void setAllSelected(bool selected);
    bool isTutorialShown(int powerup) const { return mPowerups[powerup].tutorialShown; }
    void setTutorialShown(int powerup, bool shown) { mPowerups[powerup].tutorialShown = shown; }
    void setAllTutorialShown(bool shown);
    void setTutorialEnabled(int powerup, bool enabled);
    // The power-up is unlocked, but hasn't been explained yet. The player gets one when it is.
    bool hasGift(int powerup) const;
    bool isEmpty(int powerup) const { return mPowerups[powerup].count <= 0; }

private:
    struct Powerup {
        int unlockLevel = 0;
        bool unlocked = false;
        bool earlyUnlocked = false;   // unlocked before its level, since the player owned one
        int count = 0;
        int previousCount = 0;
        bool countChanged = false;
        bool selected = false;
        bool tutorialShown = false;
    };
    std::array<Powerup, kPowerupTypeCount> mPowerups;
};

// The player's visual hints. Text hints are free, so they aren't counted.
class HintInventory {
public:
    void reset();                // reads the player's row and clears everything else
    void reloadFromDatabase();   // only the saved value
    int getCount() const;
    void addCount(int amount);
    void useOne() { addCount(-1); }

    bool isAvailable() const { return mAvailable; }
    void setAvailable(bool available) { mAvailable = available; }
    bool isInUse() const { return mInUse; }
    void setInUse(bool inUse) { mInUse = inUse; }
    // The player has paid for the hint of the level that they play, and can see it again. The game remembers
    // this until it ends.
    bool isShown() const;
    void markShown();
    bool isEmpty() const { return !isShown() && mCount == 0; }

private:
    int mCount = 0;
    bool mAvailable = false;
    bool mInUse = false;
    std::set<std::string> mShownIn;   // ids under which the progress of these levels is saved
};

namespace GameSettings {

PowerupInventory& powerups();
HintInventory& hints();

}

}
