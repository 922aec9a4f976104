/*
 * Moves one scroll position by finger, glide, wheel or animation. update() does one of these per
 * frame: a running play() comes first, then a holding finger, and only a free position glides and
 * returns from beyond an end. The wheel uses the same playback as an animation, and mIsWheel tells
 * the two apart.
 */
#include "engine/ui/Scroller.h"

#include "engine/core/Trigonometry.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Tessaro {

namespace {

// The share that is left after `dt` seconds, if `share` is left after 1/60 second.
float kept(float share, float dt) { return std::pow(share, dt * 60); }

float ease(Scroller::Easing easing, float way) {
    switch (easing) {
    case Scroller::kLinear:
        return way;
    case Scroller::kEaseOut:
        return 1 - (1 - way) * (1 - way) * (1 - way);
    case Scroller::kEaseBoth:
        return 0.5f - 0.5f * std::cos(kPi * way);
    }
    return way;
}

}

void Scroller::follow(float step, float newSpeed) {
    if (isPlaying())
        return;
    const float next = position + step;
    // The whole step is reduced even if it starts inside: from 95 with an end at 100, a step of 10
    // leads to 100, not 105.
    const bool isOutwards = (next > upper && step > 0) || (next < lower && step < 0);
    position = isOutwards ? position + step * give : next;
    speed = newSpeed;
    _limit();
}

void Scroller::stop() {
    speed = 0;
    if (mIsWheel)
        mPlay.ways = 0;
}

void Scroller::update(float dt, bool isHeld) {
    if (isPlaying())
        return _play(dt);
    if (isHeld)
        return;
    if (speed != 0) {
        const bool isLeaving = (position > upper && speed > 0) || (position < lower && speed < 0);
        const float share = isLeaving ? 0.5f : glide;
        const float left = kept(share, dt);
        // The exact distance covered while the speed decays, so two short frames lead as far as
        // one long one. The share must lie between 0 and 1, both excluded, as the logarithm of 1
        // is 0.
        position += speed * (1 - left) / (-60 * std::log(share));
        speed *= left;
        if (std::fabs(speed) < slowest)
            speed = 0;
        _limit();
    }
    if (isOutside())
        settle(std::clamp(position, lower, upper), dt, 0.5f, 3);
}

void Scroller::_limit() {
    const float allowed = std::clamp(position, lower - overscroll, upper + overscroll);
    if (allowed != position)
        speed = 0;
    position = allowed;
}

void Scroller::setEnds(float newLower, float newUpper) {
    lower = newLower;
    // Content shorter than its view would put the upper end below the lower one, but std::clamp
    // needs them in order.
    upper = std::max(newLower, newUpper);
}

void Scroller::settle(float target, float dt, float share, float near) {
    const float gap = target - position;
    // With a share of 0.5, a gap of 100 shrinks to 50 after 1/60 second and to 25 after 1/30.
    position = std::fabs(gap) > near ? target - gap * kept(1 - share, dt) : target;
}

void Scroller::play(const Play& play) {
    mPlay = play;
    mTime = -play.delay;
    mIsWheel = false;
    speed = 0;
}

void Scroller::_play(float dt) {
    mTime += dt;
    if (mTime <= 0)
        return;
    const float way = mPlay.seconds > 0 ? std::min(mTime / mPlay.seconds, 1.f) : 1;
    position = mPlay.from + (mPlay.to - mPlay.from) * ease(mPlay.easing, way);
    if (mTime < mPlay.seconds + mPlay.rest)
        return;
    --mPlay.ways;
    mTime = 0;
    // The next movement runs back along the same way.
    std::swap(mPlay.from, mPlay.to);
}

bool Scroller::turnWheel(float way) {
    constexpr float kSeconds = 0.3f;
    if (isPlaying() && !mIsWheel)
        return false;
    // Counts from the old goal: at 40 on the way to 100, another 50 leads to 150, if the end
    // allows it.
    const float goal = (isPlaying() ? mPlay.to : position) + way;
    play({.from = position, .to = std::clamp(goal, lower, upper), .seconds = kSeconds});
    // Must follow play(), which clears the flag.
    mIsWheel = true;
    return true;
}

}
