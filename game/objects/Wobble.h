#pragma once

#include "engine/core/Trigonometry.h"

#include <algorithm>

namespace Fluvo {

// Lets an object swing for a moment, after a touch that has no other effect.
class Wobble {
public:
    void start() { mLeft = kSeconds; }
    bool isOver() const { return mLeft <= 0; }
    float swing(float dt) {   // radians
        constexpr float kSwings = 4, kWidest = 0.25f;
        mLeft = std::max(mLeft - dt, 0.0f);
        const float left = mLeft / kSeconds;
        return kWidest * left * Tessaro::sine(left * kSwings * 2 * Tessaro::kPi);
    }

private:
    static constexpr float kSeconds = 0.8f;
    float mLeft = 0;
};

}
