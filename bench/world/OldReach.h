#pragma once

#include "engine/core/AABB.h"
#include "game/data/Kinds.h"
#include "game/ground/Soil.h"

#include <array>
#include <cstdint>
#include <vector>

namespace Fluvo::Bench {

// From where fluid can still get to a goal, if fingers dig everything that they can. It runs down and rises
// as high as it stood before; steam runs upwards. This is the best that can be hoped for: a real stream may
// need more luck, never less.
//
//     OldReach reach(soil, diggable, false);
//     reach.addGoal(kSteam, hood);
//     reach.addWay({.from = kWater, .entry = boiler, .to = kSteam, .exit = chimney});
//     reach.search();
//     if (!reach.isOpen(kWater, drop)) ...
class OldReach {
public:
    struct Way {   // what goes in comes out elsewhere, or as something else
        FluidType from;
        AABB entry;
        FluidType to;
        Vector2 exit;
    };

    OldReach(const Soil& soil, MaterialSet diggable, bool isUpsideDown);

    void addGoal(FluidType kind, const AABB& place) { _lowerAll(kind, place); }
    void addWay(const Way& way) { mWays.push_back(way); }
    void addPoison(Vector2 drop) { mPoison.push_back(_placeOf(drop)); }   // it dyes water that it can meet
    void search();
    bool isOpen(FluidType kind, Vector2 place) const { return _isOpen(kind, _placeOf(place)); }

private:
    // A place is the index of a cell, counted with a closed cell at each end of all rows and columns.
    int _placeOf(GridCell cell) const { return (cell.row + 1) * mWidth + cell.column + 1; }
    int _placeOf(Vector2 point) const { return _placeOf(mGrid.getCellAtPosition(point)); }
    int _levelOf(FluidType kind, int place) const;   // rows; fluid runs to lower ones
    bool _isOpen(FluidType kind, int place) const;
    void _lower(FluidType kind, int place, int level);
    void _lowerAll(FluidType kind, const AABB& area);
    void _spreadPoison();
    void _dye();
    void _spread(FluidType kind);

    struct Levels {                // empty while the fluid leads nowhere
        std::vector<int> needed;   // by place: where fluid must have stood to get to a goal from there
        std::vector<std::vector<int>> waiting;   // by level: places whose neighbours don't know it yet

        bool isEmpty() const { return needed.empty(); }
    };

    const Grid mGrid;
    const int mWidth;
    const bool mIsUpsideDown;
    bool mHasChanged = false;
    std::vector<std::uint8_t> mIsOpen;   // by place: fingers can get there
    std::vector<int> mCoal;
    std::vector<Way> mWays;
    std::vector<int> mPoison;     // drops, until it is known
    std::vector<int> mPoisoned;   // where some can get
    std::array<Levels, kFluidTypeCount> mLevels;
};

}
