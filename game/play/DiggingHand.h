#pragma once

#include "engine/core/Vector2.h"

namespace Fluvo {

struct Stage;

// In the very first level, a hand shows how to dig, again and again, until the player has dug a channel. It
// waits while fingers are busy.
class DiggingHand {
public:
    explicit DiggingHand(Stage& stage) : mStage(stage) {}

    void playerArrived();   // not called before further tries
    void update(float dt);

private:
    Stage& mStage;
    bool mIsWanted = false;
    float mTime = 0;   // since a finger last did something
    int mWorkCount = 0;
};

}
