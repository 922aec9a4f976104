/*
 * Sums up the ground at each call, and adds up the time for as long as that summary stays the
 * same.
 */
#include "game/world/winning/Standstill.h"

#include "game/ground/Ground.h"

#include <cmath>

namespace Fluvo {

Standstill::Sight Standstill::_look(const Ground& ground) {
    constexpr float kPlace = 3;   // units across; fluid that only sways stays in one place
    const FluidSimulation& fluid = ground.fluid;
    Sight now{.soil = ground.soil.revision()};
    fluid.forEach([&](int drop) {
        const Vector2 place = fluid.position(drop) / kPlace;
        ++now.drops[fluid.kindOf(drop)];
        // Places are never removed, so fluid that flows back to one counts as quiet.
        mReached.insert({fluid.kindOf(drop), int(std::floor(place.x)), int(std::floor(place.y))});
    });
    now.reached = mReached.size();
    return now;
}

float Standstill::measure(const Ground& ground, float dt) {
    const Sight now = _look(ground);
    // A changed number of drops of any kind restarts the time, too.
    mQuiet = now == mLast ? mQuiet + dt : 0;
    mLast = now;
    return mQuiet;
}

}
