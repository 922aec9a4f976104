#pragma once

namespace Fluvo {

struct Stage;

// Shows players that a finger pops balloons: when a balloon has arrived at the level's "TapAt", a hand taps
// it, again and again, until it pops.
class TappingHand {
public:
    explicit TappingHand(Stage& stage) : mStage(stage) {}

    void update(float dt);

private:
    Stage& mStage;
    float mTime = 0;   // since the balloon arrived
};

}
