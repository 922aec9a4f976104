#pragma once

#include <string>

namespace Fluvo {

// Explains a power-up or the hint. If it is new to the player, they get one to try.
class PowerupTutorial {
public:
    struct Words {
        std::string key;
        bool isFirstTime = false;   // the player has got one to try
    };
    Words showPowerup(int powerup);
    Words showHint();
    void hide() { mIsShown = false; }
    bool isShown() const { return mIsShown; }   // something is being explained for the first time

    // The hint is offered once, to players who have restarted a level often enough.
    void setRetryCount(int count) { mRetryCount = count; }   // of the current level
    bool isHintDue() const;
    bool isHintDueFor(const std::string& levelID) const;   // false if the level has been won

private:
    bool _hasRetriedEnough() const;

    int mRetryCount = -1;
    bool mIsShown = false;
};

namespace GameSettings {

PowerupTutorial& powerupTutorial();

}

}
