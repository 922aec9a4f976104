#pragma once

#include "game/ground/Soil.h"
#include "game/objects/Prospects.h"

#include <algorithm>
#include <array>
#include <compare>
#include <cstdint>
#include <vector>

namespace Fluvo {

// Finds out from where fluid can still get to a goal, if fingers dig everything that they can. Fluid runs
// down, and rises as high as it was before; steam runs upwards. Real fluid may get less far, but never
// further.
//
//     FluidReach reach(soil, {.diggable = only(kDirt)});
//     reach.addGoal(kSteam, hood);
//     reach.addWay({.from = kWater, .entry = boiler, .to = kSteam, .exit = chimney});
//     reach.search();
//     if (!reach.isOpen(kWater, drop)) ...
class FluidReach {
public:
    struct Setup {
        MaterialSet diggable = 0;
        bool isUpsideDown = false;
        int splash = 8;          // rows that fluid may rise above its former height; steam sinks half as far
        bool losesMoss = true;   // false: nothing removes moss, which absorbs what runs into it
        bool isFlat = false;     // fluid gets from each place to all others
        int channel = 0;         // rows that a finger digs, even if fluid needs less
    };

    FluidReach(const Soil& soil, const Setup& setup);

    void addGoal(FluidType kind, const AABB& place) { _lowerAll(kind, place); }

    // Call these before the functions below. They change which cells fluid can pass through.
    void breakRock(const Prospects::Breach& breach);
    void shut(const Polygon& outline);
    // Water and mud that get near this drop, or right above it, are lost, unless they fall on a goal first.
    // So call addGoal() first.
    void avoid(Vector2 drop);

    void addWay(const Prospects::Way& way) { mWays.push_back(way); }
    void addLift(const AABB& area);                  // a lift moves fluid anywhere within `area`
    void addPoison(Vector2 place, float rise = 0);   // water that meets the poison turns into poison
    void search();
    bool leadsSomewhere(FluidType kind) const { return !mLevels[kind].isEmpty(); }
    // Whether fluid can get from `place` to a goal. `rise`: units that it rises above the place by itself.
    // Below 0: it must also get there from this far below, or from the bottom if that is nearer. Fluid that
    // rests a little above the edge of a pit doesn't run over it.
    bool isOpen(FluidType kind, Vector2 place, float rise = 0) const;

private:
    struct Lift {
        std::vector<int> places;
        std::array<bool, kFluidTypeCount> isUsed{};   // by kind: whether this fluid gets to a goal from there
    };

    struct Source {    // of poison
        int highest;   // the highest level that it can reach
        int place;
        auto operator<=>(const Source&) const = default;
    };

    // A place is the index of a cell, in a grid with one more closed cell at each end of all rows and
    // columns.
    int _placeOf(GridCell cell) const { return (cell.row + 1) * mWidth + cell.column + 1; }
    int _placeOf(Vector2 point) const { return _placeOf(mGrid.getCellAtPosition(point)); }
    int _rowsOf(float units) const {   // not more than there are
        const float rows = units / mGrid.absoluteCellSize().y, all = float(mGrid.rows());
        return int(std::min(std::max(-all, rows), all));
    }
    int _levelOf(FluidType kind, int place) const;   // rows that the fluid could still fall; steam: rise
    int _splashOf(FluidType kind) const { return kind == kSteam ? mSetup.splash / 2 : mSetup.splash; }
    bool _isOpen(FluidType kind, int place, int rise = 0) const;
    int _findBelow(FluidType kind, int place, int rows) const;
    template <class F> void _forEachIn(const AABB& area, int margin, F&& f) const;
    void _closeMoss();
    void _closeBottom();
    void _lower(FluidType kind, int place, int level);
    void _lowerAll(FluidType kind, const AABB& area);
    void _lift();
    void _spreadPoison();
    void _findPoisoned();
    void _dye();
    void _spread(FluidType kind);

    struct Levels {   // empty if the fluid can't get to a goal
        // By place: the level that fluid must have been at, or above, to get to a goal from there.
        std::vector<int> needed;
        std::vector<std::vector<int>> waiting;   // by level: places whose neighbours must still be updated

        bool isEmpty() const { return needed.empty(); }
    };

    const Soil& mSoil;
    const Grid mGrid;
    const Setup mSetup;
    const int mWidth;
    const int mUp;   // rows; for steam, too
    bool mHasChanged = false;
    std::vector<std::uint8_t>
        mOpenFor;   // by place: which fluids can get there after digging, a bit for each
    std::vector<int> mCoal;
    std::vector<Prospects::Way> mWays;
    std::vector<Lift> mLifts;
    std::vector<Source> mPoison;
    std::vector<int> mPoisoned;   // places that poison can reach; empty until they are needed
    std::array<Levels, kFluidTypeCount> mLevels;
};

}
