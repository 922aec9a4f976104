#pragma once

#include "engine/core/AABB.h"
#include "game/data/Kinds.h"
#include "game/ground/Soil.h"

#include <array>
#include <vector>

namespace Fluvo {

// From where fluid can still get to a goal, if fingers dig everything that they can. It runs down and rises
// as high as it stood before; steam runs upwards. This is the best that can be hoped for: a real stream may
// need more luck, never less.
//
//     FluidReach reach(soil, diggable, false);
//     reach.addGoal(kSteam, hood);
//     reach.addWay({.from = kWater, .entry = boiler, .to = kSteam, .exit = chimney});
//     reach.search();
//     if (!reach.isOpen(kWater, drop)) ...
class FluidReach {
public:
    struct Way {   // what goes in comes out elsewhere, or as something else
        FluidType from;
        AABB entry;
        FluidType to;
        Vector2 exit;
    };

    FluidReach(const Soil& soil, MaterialSet diggable, bool isUpsideDown);

    void addGoal(FluidType kind, const AABB& place);
    void addWay(const Way& way) { mWays.push_back(way); }
    void addPoison(Vector2 place) { mPoison.push_back(place); }   // it dyes the water that it can meet
    void search();
    bool isOpen(FluidType kind, Vector2 place) const {
        return _isOpen(kind, mSoil.grid().getCellAtPosition(place));
    }

private:
    using Levels = std::vector<int>;   // by cell: where fluid must have stood to get to a goal from there

    int _levelOf(FluidType kind, GridCell cell) const;   // rows; fluid runs to lower ones
    bool _isOpen(FluidType kind, GridCell cell) const;
    void _lower(FluidType kind, GridCell cell, int level);
    void _lowerAll(FluidType kind, const AABB& place);
    void _boil(FluidType kind);
    void _dye(FluidType kind);
    void _spreadPoison();
    void _spread(FluidType kind);

    const Soil& mSoil;
    const MaterialSet mOpen;
    const bool mIsUpsideDown;
    bool mHasChanged = false;
    std::vector<Way> mWays;
    std::vector<Vector2> mPoison;
    std::vector<bool> mIsPoisoned;   // by cell: some can get there
    std::array<Levels, kFluidTypeCount> mNeeded;
};

}
