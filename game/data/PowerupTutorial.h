#pragma once

#include <string>

namespace Fluvo {

// Explains a power-up, or the hint, and gives one to try when it is new to the player.
class PowerupTutorial {
public:
    struct Words {
        std::string key;
        bool isFirstTime = false;   // then it came with a gift
    };
    Words showPowerup(int powerup);
    Words showHint();
    void hide() { mIsShown = false; }
    bool isShown() const { return mIsShown; }   // the player is asked to try it

    // The hint is offered by itself, once, to whoever has begun a level again often enough.
    void setRetryCount(int count) { mRetryCount = count; }   // of the level that is played
    bool isHintDue() const;
    bool isHintDueFor(const std::string& levelID) const;   // which is not won yet

private:
    bool _hasRetriedEnough() const;

    int mRetryCount = -1;
    bool mIsShown = false;
};

namespace GameSettings {

PowerupTutorial& powerupTutorial();

}

}
