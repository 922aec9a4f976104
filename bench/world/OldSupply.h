#pragma once

#include "game/data/Kinds.h"

#include <optional>
#include <set>
#include <vector>

namespace Fluvo {
class Ground;
class LevelObjects;
class Spout;
}

namespace Fluvo::Bench {

class OldReach;

// What fluid is left in a level, and what can still come into it.
class OldSupply {
public:
    OldSupply(Ground& ground, const LevelObjects& objects) : mGround(ground), mObjects(objects) {}

    // In a duck rush only what is near this height counts, and not below the lowest: it won't catch up.
    void setRushHeight(float height, float lowest) {
        mRushHeight = height;
        mRushLowest = lowest;
    }

    // Less than that of these flows, or can still be made, and nothing holds more.
    bool isOut(const std::set<FluidType>& wanted, int drops = 1) const;
    bool isGone(FluidType kind) const;   // no particle, and none to come
    // There is enough, but the picture of a duck rush has left it behind.
    bool isLeftBehind(const std::set<FluidType>& wanted, int drops = 1) const;
    int count(const std::set<FluidType>& kinds) const { return _countFlowing(kinds); }
    bool isStuck(FluidType kind) const;   // behind something hard
    // Less than that can still get to these goals, however one digs. False where that can't be told.
    bool isCutOff(const std::vector<const Spout*>& goals, const std::set<FluidType>& wanted, int drops,
                  bool isUpsideDown) const;

private:
    int _countFlowing(const std::set<FluidType>& kinds) const;
    bool _isHeld(FluidType kind) const;
    bool _turnsInto(FluidType from, FluidType to) const;
    std::set<FluidType> _findAll() const;
    bool _mayOpenWays() const;
    void _addWays(OldReach& reach, const std::vector<const Spout*>& goals,
                  const std::set<FluidType>& wanted) const;
    bool _isNear(float height, float reach) const;

    Ground& mGround;
    const LevelObjects& mObjects;
    std::optional<float> mRushHeight;
    float mRushLowest = 0;
};

}
