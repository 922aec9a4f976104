/*
 * Moves a float owned elsewhere from its value at start() to an end value, along a quarter of a
 * sine wave.
 */
#pragma once

#include "engine/actions/IAction.h"
#include "engine/core/Trigonometry.h"

#include <algorithm>

namespace Tessaro {

// Changes a number to `endValue` over time, slowing down towards the end.
class Action_FloatTweenSineOut : public IAction {
public:
    Action_FloatTweenSineOut(float& target, float endValue, float duration)
        : mTarget(target), mTo(endValue), mDuration(duration) {}

protected:
    void start(float) override {
        // Read here and not in the constructor, because earlier actions may change the number
        // before this one starts.
        mFrom = mTarget;
        mElapsed = 0;
    }
    bool step(float dt) override {
        mElapsed = std::min(mElapsed + dt, mDuration);
        const bool finished = mElapsed >= mDuration;
        // Halfway, the sine is about 0.71, so a tween from 0 to 10 is already at 7.1. The last
        // step assigns the end value exactly, and a duration of 0 finishes without the division.
        mTarget = finished ? mTo : mFrom + (mTo - mFrom) * sine(mElapsed / mDuration * kPi / 2);
        return finished;
    }

private:
    float& mTarget;
    float mFrom = 0;
    float mTo;
    float mDuration;
    float mElapsed = 0;
};

}
