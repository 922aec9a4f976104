/*
 * Turns elapsed time into the current picture of a flip-book. update() moves the time in the
 * playing direction, applies the playback mode at either end, checks whether the next key is due
 * and derives the slot from the time; getCurrentFrame() then maps that slot to a frame. The time
 * stands still until one of the play() overloads has been called.
 */
#include "engine/scene/SpriteAnimation.h"

#include "engine/core/StringHelper.h"

#include <algorithm>

namespace Tessaro {

PlaybackMode playbackModeFromName(const std::string& name) {
    std::string lowered = StringHelper::toLowerCase(name);
    return lowered == "loop" || lowered == "loops" ? kPlayLoop
           : lowered == "pingpong"                 ? kPlayPingPong
                                                   : kPlayOnce;
}

SpriteAnimation::SpriteAnimation(SharedPtr<const SpriteFrames> frames)
    : mFrames(std::move(frames)), mPlaybackMode(mFrames->playbackMode) {}

int SpriteAnimation::_frameAt(float time) const {
    // The cast rounds down, and the clamp puts the exact end into the last slot. An empty sequence
    // gives 0.
    return std::clamp(int(mFrames->framesPerSecond * time), 0,
                      std::max(int(mFrames->sequence.size()) - 1, 0));
}

void SpriteAnimation::play(float startTime) {
    mPlaying = true;
    mDirection = 1;
    mTime = startTime;
    // A thousandth of a slot is added so that rounding can't put a start on a slot boundary into
    // the slot before.
    mFrameIndex = _frameAt(startTime + 0.001f / mFrames->framesPerSecond);
    for (mNextKey = 0; mNextKey < mKeys.size() && mKeys[mNextKey].time < startTime;)
        ++mNextKey;
}

void SpriteAnimation::reset() {
    mPlaying = false;
    mDirection = 1;
    mFrameIndex = 0;
    mTime = 0;
    mNextKey = 0;
}

void SpriteAnimation::addEvent(int value, float time) {
    auto place =
        std::find_if(mKeys.begin(), mKeys.end(), [time](const Key& key) { return key.time >= time; });
    // Times stay sorted and unique, because update() looks only at the next key.
    if (place != mKeys.end() && place->time == time)
        place->value = value;
    else
        mKeys.insert(place, {time, value});
    // An insertion can shift the indices, so the search starts over.
    mNextKey = 0;
}

SpriteAnimation::Result SpriteAnimation::update(float dt, int& value) {
    if (!mPlaying || mFrames->sequence.empty())
        return kNothing;
    const float duration = getDuration(), slice = duration / float(mFrames->sequence.size());
    const float before = mTime, passed = float(mDirection) * dt * speed;
    float now = before + passed;
    Result result = kNothing;
    if (now >= duration) {
        if (mPlaybackMode == kPlayPingPong) {
            // Turning back leaves out the slot at the end, which has just been shown. With 4 slots
            // of 1 second, 4.25 becomes 8 - 1 - 4.25 = 2.75, which is slot 2.
            now = 2 * duration - slice - now;
            mDirection = -mDirection;
            result = kLooped;
        } else if (mPlaybackMode == kPlayLoop) {
            now -= duration;
            mNextKey = 0;
            result = kLooped;
        } else {
            now = duration;
            // The time stays at the end, so the comparison with the old time reports the finish
            // only once.
            result = before < duration ? kFinished : kNothing;
        }
    } else if (now <= 0 && passed < 0) {
        if (mPlaybackMode == kPlayPingPong) {
            now = slice - now;
            mDirection = -mDirection;
            result = kLooped;
        } else if (mPlaybackMode == kPlayLoop) {
            now += duration;
            result = kLooped;
        } else {
            now = 0;
            result = before > 0 ? kFinished : kNothing;
        }
    }
    mTime = now;
    // At most one key is reported per call, and kKey then replaces kLooped or kFinished.
    if (mNextKey < mKeys.size() && now >= mKeys[mNextKey].time) {
        value = mKeys[mNextKey++].value;
        result = kKey;
    }
    mFrameIndex = _frameAt(now);
    return result;
}

const SpriteFrame* SpriteAnimation::getCurrentFrame() const {
    return mFrames->sequence.empty() ? nullptr : &mFrames->frames[mFrames->sequence[mFrameIndex]];
}

}
