/*
 * Smooths a finger's movements into a velocity in which older movements fade out exponentially.
 */
#include "engine/ui/FingerInfo.h"

#include <algorithm>
#include <cmath>

namespace Tessaro {

void FingerInfo::measureVelocity(float seconds) {
    constexpr float kMemory = 0.015f, kResting = 0.05f, kShortestReport = 1 / 60.f;
    if (seconds <= 0)
        return;
    mStillSeconds += seconds;
    if (movement() != Vector2()) {
        const bool isFirst = mRecentSeconds == 0;
        // The rest before a first movement doesn't count as its time, and the minimum keeps a very
        // short frame from inflating the speed.
        const float time = isFirst ? std::max(seconds, kShortestReport) : mStillSeconds;
        // After 0.015 seconds, about 37% of the old sums remain.
        const float kept = std::exp(-time / kMemory);
        mRecentWay = mRecentWay * kept + movement();
        mRecentSeconds = mRecentSeconds * kept + time;
        mStillSeconds = 0;
        velocity = mRecentWay / mRecentSeconds;
    } else if (mStillSeconds > kResting) {
        mRecentWay = velocity = {};
        mRecentSeconds = 0;
    }
}

}
