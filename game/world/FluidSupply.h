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

    // Less than that of these flows, or can still be made, and nothing holds more.
    bool isOut(const std::set<FluidType>& wanted, int drops = 1) const;
    bool isGone(FluidType kind) const;   // no particle, and none to come

private:
    int _countFlowing(const std::set<FluidType>& kinds) const;
    bool _isHeld(FluidType kind) const;
    bool _turnsInto(FluidType from, FluidType to) const;
    bool _isNear(float height, float reach) const;

    Ground& mGround;
    const LevelObjects& mObjects;
    std::optional<float> mRushHeight;
};

}
