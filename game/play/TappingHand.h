#pragma once

#include "engine/core/Vector2.h"

#include <optional>

namespace Tessaro {
class Widget;
}

namespace Fluvo {

struct Stage;

// Shows players what they can tap. When a balloon has arrived at the level's "TapAt", a hand taps it, again
// and again, until it pops.
class TappingHand {
public:
    explicit TappingHand(Stage& stage) : mStage(stage) {}

    // The hand taps `button` instead of a balloon, unless that is null.
    void update(float dt, const Tessaro::Widget* button);

private:
    std::optional<Tessaro::Vector2> _findBalloon() const;   // its place on the screen

    Stage& mStage;
    float mTime = 0;   // since there is something to tap
    bool mIsShown = false;
};

}
