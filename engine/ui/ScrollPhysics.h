#pragma once

#include <algorithm>
#include <cmath>

namespace Tessaro::ScrollPhysics {

// How lists and carousels run on, and give way at their ends: frame by frame, on one axis. Shares are those
// of a sixtieth of a second, however many frames a screen shows.

// What is left after dt of something that keeps this share.
inline float kept(float share, float dt) { return std::pow(share, dt * 60); }

// Past an end the content follows a finger at half its speed.
inline float drag(float position, float step, float low, float high) {
    const float next = position + step;
    const bool outwards = (next > high && step > 0) || (next < low && step < 0);
    return outwards ? position + step * 0.5f : next;
}

// Half of the way, or all of it when that is short.
inline float settle(float position, float target, float dt, float share = 0.5f, float near = 3) {
    const float gap = target - position;
    return std::fabs(gap) > near ? target - gap * kept(1 - share, dt) : target;
}

// Back from beyond an end.
inline float springBack(float position, float low, float high, float dt) {
    return position > high  ? settle(position, high, dt)
           : position < low ? settle(position, low, dt)
                            : position;
}

// Speed of what moved by `step`; the first frame of a screen takes no time.
inline float speed(float step, float dt, float before) { return dt > 0 ? step / dt : before; }

}
