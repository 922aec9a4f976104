#pragma once

#include "engine/core/Vector2.h"

namespace Fluvo {

struct Stage;

// In the very first level, a hand shows how to dig, again and again, until the player digs.
class DiggingHand {
public:
    explicit DiggingHand(Stage& stage) : mStage(stage) {}

    void levelStarted();
    void update(float dt);
    void stop();   // call it when the player digs

private:
    void _fade(float strength) const;

    Stage& mStage;
    bool mIsWanted = false;
    float mTime = 0;
};

}
