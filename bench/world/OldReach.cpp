/*
 * Finds out from where fluid can still get to its goals, by searching backwards from them. For
 * each fluid type and place it keeps the height that the fluid has to climb to on its easiest way.
 * search() spreads these heights, then adds new starting points where fluids boil, get poisoned or
 * pass through a way, and repeats this until nothing changes. Heights only ever fall, so the
 * search comes to an end.
 */
#include "bench/world/OldReach.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace Fluvo::Bench {

namespace {

constexpr int kNever = std::numeric_limits<int>::max();
constexpr int kSplash = 8;   // rows that fluid may get higher than it stood
constexpr int kMargin = 3;   // cells around a thing from where it is still met

}

// The map has a border one place wide around the grid, which stays closed. The searches can
// therefore look at all eight neighbours of an open place without checking for the edge.
OldReach::OldReach(const Soil& soil, MaterialSet diggable, bool isUpsideDown)
    : mGrid(soil.grid()), mWidth(mGrid.columns() + 2), mIsUpsideDown(isUpsideDown),
      mIsOpen(std::size_t(mWidth) * std::size_t(mGrid.rows() + 2)) {
    const MaterialSet open = diggable | kOpenGround;
    const Material* material = soil.cells().data();
    for (int row = 0; row < mGrid.rows(); ++row) {
        std::uint8_t* const isOpen = &mIsOpen[std::size_t(_placeOf(GridCell{0, row}))];
        for (int column = 0; column < mGrid.columns(); ++column, ++material) {
            // A MaterialSet has one bit per material, so shifting by the material brings its bit
            // to the lowest place.
            isOpen[column] = open >> *material & 1;
            if (*material == kCoal)
                mCoal.push_back(_placeOf(GridCell{column, row}));
        }
    }
}

// The level is a height against the direction in which the fluid runs, from 0 at the row where it
// ends up. Steam runs the opposite way to the others, and turning the level upside down swaps
// both. Of 120 rows, row 0 has level 119 for water and 0 for steam while the level is upright.
int OldReach::_levelOf(FluidType kind, int place) const {
    const bool runsToLaterRows = (kind == kSteam) == mIsUpsideDown;
    const int row = place / mWidth - 1;
    return runsToLaterRows ? mGrid.rows() - 1 - row : row;
}

// Fluid standing at level 10 gets over a ridge at level 18, but not over one at 19. A type without
// any starting point can't get anywhere.
bool OldReach::_isOpen(FluidType kind, int place) const {
    const int needed = mLevels[kind].isEmpty() ? kNever : mLevels[kind].needed[std::size_t(place)];
    return needed != kNever && needed <= _levelOf(kind, place) + kSplash;
}

// The level must be below the number of rows, because it is the index of a waiting list. The lists
// are made only when a fluid type gets its first starting point.
void OldReach::_lower(FluidType kind, int place, int level) {
    Levels& levels = mLevels[kind];
    if (levels.isEmpty()) {
        levels.needed.assign(mIsOpen.size(), kNever);
        levels.waiting.resize(std::size_t(mGrid.rows()));
    }
    int& needed = levels.needed[std::size_t(place)];
    // A level that isn't lower brings nothing new. Without this check, mHasChanged would be set in
    // every round and search() would never end.
    if (level >= needed)
        return;
    needed = level;
    levels.waiting[std::size_t(level)].push_back(place);
    mHasChanged = true;
}

void OldReach::_lowerAll(FluidType kind, const AABB& area) {
    const GridCell a = mGrid.getCellAtPosition(area.min), b = mGrid.getCellAtPosition(area.max);
    for (int row = std::min(a.row, b.row) - kMargin; row <= std::max(a.row, b.row) + kMargin; ++row)
        for (int column = std::min(a.column, b.column) - kMargin;
             column <= std::max(a.column, b.column) + kMargin; ++column)
            if (const GridCell cell{column, row}; mGrid.contains(cell))
                _lower(kind, _placeOf(cell), _levelOf(kind, _placeOf(cell)));
}

// From the highest drops down, so that each place is done once.
void OldReach::_spreadPoison() {
    std::sort(mPoison.begin(), mPoison.end());
    mPoison.erase(std::unique(mPoison.begin(), mPoison.end()), mPoison.end());
    // Places are numbered row by row, so sorting them also sorts them by level, either up or down.
    // Comparing two rows tells which, and the highest drop has to come first.
    if (_levelOf(kPoison, 0) < _levelOf(kPoison, mWidth))
        std::reverse(mPoison.begin(), mPoison.end());
    // Each place is taken by the first drop that reaches it. Later drops are no higher, so they
    // couldn't get further from there.
    std::vector<std::uint8_t> isLeft = mIsOpen;
    std::vector<int> waiting;
    for (const int drop : std::exchange(mPoison, {})) {
        const int highest = _levelOf(kPoison, drop) + kSplash;
        waiting.assign(1, drop);
        while (!waiting.empty()) {
            const int middle = waiting.back();
            waiting.pop_back();
            for (const int row : {middle - mWidth, middle, middle + mWidth})
                for (int place = row - 1; place <= row + 1; ++place)
                    if (isLeft[std::size_t(place)] && _levelOf(kPoison, place) <= highest) {
                        isLeft[std::size_t(place)] = false;
                        mPoisoned.push_back(place);
                        waiting.push_back(place);
                    }
        }
    }
}

// From the lowest level up, so that each place is done once. This is most of the work: it goes without calls.
void OldReach::_spread(FluidType kind) {
    auto& waiting = mLevels[kind].waiting;
    int* const needed = mLevels[kind].needed.data();   // one that leads nowhere has none
    const std::uint8_t* const isOpen = mIsOpen.data();
    for (int level = 0; level < int(waiting.size()); ++level) {
        std::vector<int>& places = waiting[std::size_t(level)];
        while (!places.empty()) {
            const int from = places.back();
            places.pop_back();
            // The place was queued again at a lower level and has been dealt with there, so this
            // entry is out of date.
            if (needed[from] != level)
                continue;
            for (const int row : {from - mWidth, from, from + mWidth}) {
                // The way to a neighbour needs the higher of the two levels: from level 10, a
                // neighbour at 7 still needs 10, while one at 12 needs 12. It is never below the
                // current level, so lists already emptied stay empty.
                const int own = _levelOf(kind, row), higher = own > level ? own : level;
                for (int place = row - 1; place <= row + 1; ++place)
                    if (isOpen[place] && higher < needed[place]) {
                        needed[place] = higher;
                        waiting[std::size_t(higher)].push_back(place);
                    }
            }
        }
    }
}

void OldReach::_dye() {
    if (!mPoison.empty())
        _spreadPoison();
    // Water and mud turn to poison here, so they get as far as poison would from the same place.
    // Places where poison leads nowhere are left out.
    for (const int place : mPoisoned)
        if (const int needed = mLevels[kPoison].needed[std::size_t(place)]; needed != kNever)
            for (const FluidType kind : {kWater, kMud})
                _lower(kind, place, needed);
}

void OldReach::search() {
    do {
        for (int kind = 0; kind < kFluidTypeCount; ++kind)
            _spread(FluidType(kind));
        // Reset only after spreading, which has used up the waiting places. From here on it
        // records whether the steps below have added any.
        mHasChanged = false;
        // Where steam from a piece of coal would reach a goal, fluid that gets to the coal does
        // too.
        for (const FluidType kind : {kWater, kPoison, kMud})   // they boil on coal
            for (const int place : mCoal)
                if (_isOpen(kSteam, place))
                    _lower(kind, place, _levelOf(kind, place));
        // _dye reads the levels of poison, which don't exist until poison has a starting point.
        // The drops are kept until then.
        if (!mLevels[kPoison].isEmpty())
            _dye();
        // Searching backwards, a way is followed from its exit to its entry. An entry opened here
        // may lead to the exit of another way, which the next round finds.
        for (const Way& way : mWays)
            if (_isOpen(way.to, _placeOf(way.exit)))
                _lowerAll(way.from, way.entry);
    } while (mHasChanged);
}

}
