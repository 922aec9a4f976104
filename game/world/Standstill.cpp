/*
 * Reports a standstill to the challenges of a level where touch isn't allowed, once fluid, soil
 * and friend have been quiet for long enough. Nothing is measured while a finger draws or
 * something may still change the level.
 */
#include "game/world/Standstill.h"

#include "game/world/World.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

namespace {

constexpr float kPatience = 4;   // seconds
constexpr float kPlace = 3;      // units across: what sways has not got anywhere

bool isForFingers(const InteractiveObject& thing) {
    return thing.isInteractive() && thing.getType() != ObjectType::Collectible;
}

}

// Mud dries, and the soil that it leaves may fall.
bool Standstill::_mayChange() const {
    const auto& things = mWorld.objects().all();
    return mWorld.fluid().count(kMud) > 0 || std::any_of(things.begin(), things.end(), [](const auto& thing) {
               return isForFingers(*thing) || thing->opensWays();
           });
}

Standstill::Sight Standstill::_look() {
    const FluidSimulation& fluid = mWorld.fluid();
    Sight now{.soil = mWorld.ground().soil.revision()};
    fluid.forEach([&](int drop) {
        const Vector2 place = fluid.position(drop) / kPlace;
        ++now.drops[fluid.kindOf(drop)];
        // Places are never taken out, so fluid that sways between known ones changes nothing. At x
        // = -1 floor gives column -1; a bare cast would give 0 and merge both sides.
        mReached.insert({fluid.kindOf(drop), int(std::floor(place.x)), int(std::floor(place.y))});
    });
    now.reached = mReached.size();
    return now;
}

void Standstill::update(float dt) {
    if (mWorld.challenges().allowsTouch() || mWorld.fingers().isDrawing() || _mayChange())
        return;
    const Sight now = _look();
    mQuiet = now == mLast ? mQuiet + dt : 0;
    mLast = now;
    // The shorter of the two times has to exceed kPatience.
    if (std::min(mQuiet, mWorld.friendMood().getStillSeconds()) > kPatience)
        mWorld.challenges().onStandstill();
}

}
