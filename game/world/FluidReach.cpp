/*
 * Searches backwards from the goals. For each kind of fluid and each cell it keeps the lowest
 * level at which fluid must have stood to get to a goal from there, and a place is open if its own
 * level plus a splash is enough. Goals, ways and poison have to be added first, since only
 * search() spreads them over the grid. It repeats the spreading until coal, dyeing and ways open
 * nothing new.
 */
#include "game/world/FluidReach.h"

#include <algorithm>
#include <limits>

namespace Fluvo {

namespace {

constexpr int kNever = std::numeric_limits<int>::max();
constexpr int kSplash = 8;   // rows that fluid may get higher than it stood
constexpr int kMargin = 3;   // cells around a thing from where it is still met

std::array<GridCell, 9> neighboursOf(GridCell middle) {   // and the cell itself
    std::array<GridCell, 9> cells;
    for (int i = 0; i < 9; ++i)
        cells[std::size_t(i)] = {middle.column + i % 3 - 1, middle.row + i / 3 - 1};
    return cells;
}

}

FluidReach::FluidReach(const Soil& soil, MaterialSet diggable, bool isUpsideDown)
    : mSoil(soil), mOpen(diggable | kOpenGround), mIsUpsideDown(isUpsideDown) {
    mNeeded.fill(Levels(std::size_t(soil.grid().count()), kNever));
}

// Levels count against the flow, so 0 is the row where the kind ends up. With 40 rows and
// isUpsideDown false, row 30 is level 9 for water and level 30 for steam.
int FluidReach::_levelOf(FluidType kind, GridCell cell) const {
    const bool runsToLaterRows = (kind == kSteam) == mIsUpsideDown;
    return runsToLaterRows ? mSoil.grid().rows() - 1 - cell.row : cell.row;
}

bool FluidReach::_isOpen(FluidType kind, GridCell cell) const {
    const int needed = mNeeded[kind][std::size_t(mSoil.grid().indexOf(cell))];
    // If the way leads over a ridge at level 12, a drop at level 4 still gets across (12 <= 4 +
    // 8), one at level 3 doesn't.
    return needed != kNever && needed <= _levelOf(kind, cell) + kSplash;
}

void FluidReach::_lower(FluidType kind, GridCell cell, int level) {
    int& needed = mNeeded[kind][std::size_t(mSoil.grid().indexOf(cell))];
    // Levels only ever fall, and the flag is raised only if one really does. That is what ends the
    // loop in search().
    mHasChanged = mHasChanged || level < needed;
    needed = std::min(needed, level);
}

void FluidReach::_lowerAll(FluidType kind, const AABB& place) {
    const Grid& grid = mSoil.grid();
    const GridCell a = grid.getCellAtPosition(place.min), b = grid.getCellAtPosition(place.max);
    for (int row = std::min(a.row, b.row) - kMargin; row <= std::max(a.row, b.row) + kMargin; ++row)
        for (int column = std::min(a.column, b.column) - kMargin;
             column <= std::max(a.column, b.column) + kMargin; ++column)
            if (const GridCell cell{column, row}; grid.contains(cell))
                _lower(kind, cell, _levelOf(kind, cell));
}

void FluidReach::addGoal(FluidType kind, const AABB& place) { _lowerAll(kind, place); }

// On coal.
void FluidReach::_boil(FluidType kind) {
    if (kind == kSteam || kind == kOoze)
        return;
    for (int i = 0; i < mSoil.grid().count(); ++i)
        if (const GridCell cell = mSoil.grid().cellOf(i); mSoil.at(cell) == kCoal && _isOpen(kSteam, cell))
            _lower(kind, cell, _levelOf(kind, cell));
}

void FluidReach::_dye(FluidType kind) {
    if (kind != kWater && kind != kMud)
        return;
    // Dyed fluid stays where it is, so it takes over the level that poison needs there. Boiled
    // fluid starts anew as steam and only has to get to the coal.
    for (int i = 0; i < mSoil.grid().count(); ++i)
        if (mIsPoisoned[std::size_t(i)])
            _lower(kind, mSoil.grid().cellOf(i), mNeeded[kPoison][std::size_t(i)]);
}

// From the highest drops down, so that each cell is done once.
void FluidReach::_spreadPoison() {
    const Grid& grid = mSoil.grid();
    mIsPoisoned.assign(std::size_t(grid.count()), false);
    // A cell that is marked isn't entered again. If a lower drop came first, its marks would stop
    // the flood of a higher one, which may climb further.
    std::sort(mPoison.begin(), mPoison.end(), [&](Vector2 a, Vector2 b) {
        return _levelOf(kPoison, grid.getCellAtPosition(a)) > _levelOf(kPoison, grid.getCellAtPosition(b));
    });
    std::vector<GridCell> waiting;
    for (const Vector2 drop : mPoison) {
        const GridCell start = grid.getCellAtPosition(drop);
        const int highest = _levelOf(kPoison, start) + kSplash;
        waiting.assign(1, start);
        while (!waiting.empty()) {
            const GridCell middle = waiting.back();
            waiting.pop_back();
            for (const GridCell cell : neighboursOf(middle)) {
                if (!grid.contains(cell) || mIsPoisoned[std::size_t(grid.indexOf(cell))] ||
                    !has(mOpen, mSoil.at(cell)) || _levelOf(kPoison, cell) > highest)
                    continue;
                mIsPoisoned[std::size_t(grid.indexOf(cell))] = true;
                waiting.push_back(cell);
            }
        }
    }
}

// From the lowest level up, so that each cell is done once.
void FluidReach::_spread(FluidType kind) {
    const Grid& grid = mSoil.grid();
    Levels& needed = mNeeded[kind];
    std::vector<std::vector<int>> waiting(std::size_t(grid.rows()));
    for (int i = 0; i < grid.count(); ++i)
        if (needed[std::size_t(i)] != kNever)
            waiting[std::size_t(needed[std::size_t(i)])].push_back(i);
    for (std::size_t level = 0; level < waiting.size(); ++level)
        for (std::size_t next = 0; next < waiting[level].size(); ++next) {
            const int from = waiting[level][next];
            // The cell was lowered after it had been put in this list, and was done at its lower
            // level.
            if (needed[std::size_t(from)] != int(level))
                continue;
            for (const GridCell cell : neighboursOf(grid.cellOf(from))) {
                if (!grid.contains(cell) || !has(mOpen, mSoil.at(cell)))
                    continue;
                // The highest level on the way counts. It is never below `level`, so new cells go
                // into this list or a later one.
                const int higher = std::max(int(level), _levelOf(kind, cell));
                int& old = needed[std::size_t(grid.indexOf(cell))];
                if (higher < old) {
                    old = higher;
                    waiting[std::size_t(higher)].push_back(grid.indexOf(cell));
                }
            }
        }
}

void FluidReach::search() {
    _spreadPoison();
    do {
        for (int kind = 0; kind < kFluidTypeCount; ++kind)
            _spread(FluidType(kind));
        mHasChanged = false;
        for (int kind = 0; kind < kFluidTypeCount; ++kind) {
            _boil(FluidType(kind));
            _dye(FluidType(kind));
        }
        // Ways are followed backwards, too: if what comes out can get to a goal, getting to the
        // entry is enough. The next round spreads the new level from there.
        for (const Way& way : mWays)
            if (_isOpen(way.to, mSoil.grid().getCellAtPosition(way.exit)))
                _lowerAll(way.from, way.entry);
    } while (mHasChanged);
}

}
