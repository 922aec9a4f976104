#pragma once

#include "game/data/Kinds.h"

#include <optional>
#include <set>

namespace Fluvo {

class Ground;
class LevelObjects;

// What fluid is left in a level, and what can still come into it.
class FluidSupply {
public:
    FluidSupply(Ground& ground, const LevelObjects& objects) : mGround(ground), mObjects(objects) {}

    // In a duck rush only what is near this height counts.
    void setRushHeight(float height) { mRushHeight = height; }

    // Nothing of these flows, nothing holds it, and it can't be made of what is left.
    bool isOut(const std::set<FluidType>& wanted) const;
    bool isGone(FluidType kind) const;   // no particle, and none in a balloon

private:
    bool _flows(FluidType kind) const;
    bool _isHeld(FluidType kind) const;
    bool _turnsInto(FluidType from, FluidType to) const;
    bool _isNear(float height, float reach) const;

    Ground& mGround;
    const LevelObjects& mObjects;
    std::optional<float> mRushHeight;
};

}
