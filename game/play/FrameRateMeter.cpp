/*
 * Averages frame times and steps down through a list of qualities until one is fast enough or the
 * list ends. After Lowered, getQuality() returns the next quality to measure.
 */
#include "game/play/FrameRateMeter.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr float kWarmUp = 1, kMeasured = 4;   // seconds
constexpr float kEnough = 25;                 // frames a second
constexpr float kDetailed = 35;
constexpr int kQualities[] = {4, 2, 1, 0};

}

float FrameRateMeter::getProgress() const { return mIsWarm ? std::min(mTime / kMeasured, 1.0f) : 0; }

float FrameRateMeter::getFramesPerSecond() const { return mIsWarm && mTime > 0 ? float(mFrames) / mTime : 0; }

// For example, 120 frames in 4 seconds, the longest taking 0.2 and 0.1, give 118 / 3.7, about 32:
// enough to finish, but not for high detail.
float FrameRateMeter::_average() const {
    const float time = mTime - (mLongest + mSecondLongest);
    return time > 0 ? float(mFrames - 2) / time : 0;
}

FrameRateMeter::Step FrameRateMeter::addFrame(float dt) {
    mTime += dt;
    ++mFrames;
    if (!mIsWarm) {
        mIsWarm = mTime >= kWarmUp;
        if (mIsWarm)
            mTime = 0, mFrames = 0;
        return Measuring;
    }
    if (dt > mLongest)
        mSecondLongest = mLongest, mLongest = dt;
    else
        mSecondLongest = std::max(mSecondLongest, dt);
    if (mTime < kMeasured)
        return Measuring;
    const float average = _average();
    mHighDetail = average > kDetailed;
    if (average > kEnough)
        return Finished;
    // From quality 1 the step leads to 0, the last in the list, which is accepted without being
    // measured.
    const bool wasLowest = mQuality < 2;
    mQuality = *(std::ranges::find(kQualities, mQuality) + 1);
    mTime = 0, mFrames = 0;
    return wasLowest ? Finished : Lowered;
}

}
