#include "game/world/winning/FluidReach.h"

#include "engine/core/VectorTools.h"
#include "game/ground/FluidKind.h"

#include <algorithm>
#include <cstring>
#include <functional>
#include <limits>
#include <utility>

namespace Fluvo {

namespace {

constexpr int kNever = std::numeric_limits<int>::max();
constexpr int kMargin = 3;   // cells around an object in which it still affects fluid
constexpr std::uint8_t kAllFluids = (1u << kFluidTypeCount) - 1;
constexpr std::uint8_t kSpoilt = 1u << kWater | 1u << kMud;   // by ooze and poison

// A ground with a single cell, which is everywhere.
Grid flatGrid() {
    constexpr float kFar = 1e6f;
    return {{-kFar, -kFar}, 1, 1, 2 * kFar, 2 * kFar};
}

}

FluidReach::FluidReach(const Soil& soil, const Setup& setup)
    : mSoil(soil), mGrid(setup.isFlat ? flatGrid() : soil.grid()), mSetup(setup), mWidth(mGrid.columns() + 2),
      mUp(setup.isUpsideDown ? 1 : -1), mOpenFor(std::size_t(mWidth) * std::size_t(mGrid.rows() + 2)) {
    if (setup.isFlat) {
        const int everywhere = _placeOf(GridCell{});
        mOpenFor[std::size_t(everywhere)] = kAllFluids;
        if (std::memchr(soil.cells().data(), kCoal, soil.cells().size()))
            mCoal.push_back(everywhere);
        return;
    }
    const MaterialSet open = setup.diggable | kOpenGround;
    const Material* material = soil.cells().data();
    for (int row = 0; row < mGrid.rows(); ++row) {
        std::uint8_t* const line = &mOpenFor[std::size_t(_placeOf(GridCell{0, row}))];
        for (int column = 0; column < mGrid.columns(); ++column, ++material) {
            line[column] = has(open, *material) ? kAllFluids : 0;
            if (*material == kCoal)
                mCoal.push_back(_placeOf(GridCell{column, row}));
        }
    }
    if (!setup.losesMoss)
        _closeMoss();
    if (!setup.isUpsideDown)
        _closeBottom();
}

// Just below something solid, such as a friend's room, a channel would cut through the bottom of the ground,
// and all fluid but steam would run out there.
void FluidReach::_closeBottom() {
    const int end = mGrid.rows(), highest = std::max(end - mSetup.channel, 0);
    for (int column = 0; column < mGrid.columns(); ++column) {
        int top = end;
        while (top > highest && mOpenFor[std::size_t(_placeOf(GridCell{column, top - 1}))])
            --top;
        for (int row = top; top > highest && row < end; ++row)
            mOpenFor[std::size_t(_placeOf(GridCell{column, row}))] &= 1u << kSteam;
    }
}

// Moss absorbs what runs into it, and what falls on it from the open ground above.
void FluidReach::_closeMoss() {
    std::uint8_t passing = 0;
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        passing |= std::uint8_t(kFluidKinds[kind].passesMoss << kind);
    for (int i = 0; i < mGrid.count(); ++i)
        if (GridCell cell = mGrid.cellOf(i); mSoil.at(cell) == kAlgae)
            for (; mGrid.contains(cell) && has(kOpenGround, mSoil.at(cell)); cell.row += mUp)
                mOpenFor[std::size_t(_placeOf(cell))] &= passing;
}

bool FluidReach::isOpen(FluidType kind, Vector2 point, float rise) const {
    const int place = _placeOf(point), rows = _rowsOf(rise);
    return rows < 0 ? _isOpen(kind, _findBelow(kind, place, -rows)) : _isOpen(kind, place, rows);
}

int FluidReach::_findBelow(FluidType kind, int place, int rows) const {
    const int down = _levelOf(kind, place + mWidth) < _levelOf(kind, place) ? mWidth : -mWidth;
    for (; rows > 0 && mOpenFor[std::size_t(place + down)] >> kind & 1; --rows)
        place += down;
    return place;
}

template <class F> void FluidReach::_forEachIn(const AABB& area, int margin, F&& f) const {
    const GridCell a = mGrid.getCellAtPosition(area.min), b = mGrid.getCellAtPosition(area.max);
    for (int row = std::min(a.row, b.row) - margin; row <= std::max(a.row, b.row) + margin; ++row)
        for (int column = std::min(a.column, b.column) - margin;
             column <= std::max(a.column, b.column) + margin; ++column)
            if (const GridCell cell{column, row}; mGrid.contains(cell))
                f(cell);
}

void FluidReach::breakRock(const Prospects::Breach& breach) {
    const Vector2 reach = Vector2(1, 1) * breach.radius;
    AABB area(breach.from - reach, breach.from + reach);
    area.expandToInclude(AABB(breach.to - reach, breach.to + reach));
    _forEachIn(area, 0, [&](GridCell cell) {
        float t;
        const Vector2 middle = mGrid.getCellCenter(cell);
        const Vector2 nearest =
            Tessaro::VectorTools::closestPointOnSegment(breach.from, breach.to, middle, t);
        if (mSoil.at(cell) != kFixed && distance(nearest, middle) < breach.radius)
            mOpenFor[std::size_t(_placeOf(cell))] = kAllFluids;
    });
}

void FluidReach::shut(const Polygon& outline) {
    AABB area;
    for (const Vector2 corner : outline)
        area.expandToInclude(corner);
    _forEachIn(area, 0, [&](GridCell cell) {
        if (containsPoint(outline, mGrid.getCellCenter(cell)))
            mOpenFor[std::size_t(_placeOf(cell))] = 0;
    });
}

void FluidReach::avoid(Vector2 drop) {
    constexpr int kNear = 2;   // cells
    const std::vector<int>& goals = mLevels[kWater].needed;
    const auto isGoal = [&](GridCell cell) {
        return !goals.empty() && goals[std::size_t(_placeOf(cell))] != kNever;
    };
    _forEachIn(AABB(drop, drop), kNear, [&](GridCell cell) {
        mOpenFor[std::size_t(_placeOf(cell))] &= std::uint8_t(~kSpoilt);
        // Also closes the open cells above the drop, from which fluid would fall on it. This stops at the
        // first soil: a channel that is dug through soil has a floor.
        for (cell.row += mUp; mGrid.contains(cell) && has(kOpenGround, mSoil.at(cell)) && !isGoal(cell);
             cell.row += mUp)
            mOpenFor[std::size_t(_placeOf(cell))] &= std::uint8_t(~kSpoilt);
    });
}

void FluidReach::addLift(const AABB& area) {
    Lift& lift = mLifts.emplace_back();
    _forEachIn(area, kMargin, [&](GridCell cell) {
        if (mOpenFor[std::size_t(_placeOf(cell))])
            lift.places.push_back(_placeOf(cell));
    });
}

void FluidReach::addPoison(Vector2 place, float rise) {
    const int from = _placeOf(place);
    mPoison.push_back({_levelOf(kPoison, from) + _splashOf(kPoison) + _rowsOf(rise), from});
}

int FluidReach::_levelOf(FluidType kind, int place) const {
    const bool runsToLaterRows = (kind == kSteam) == mSetup.isUpsideDown;
    const int row = place / mWidth - 1;
    return runsToLaterRows ? mGrid.rows() - 1 - row : row;
}

bool FluidReach::_isOpen(FluidType kind, int place, int rise) const {
    const int needed = mLevels[kind].isEmpty() ? kNever : mLevels[kind].needed[std::size_t(place)];
    return needed != kNever && needed <= _levelOf(kind, place) + _splashOf(kind) + rise;
}

void FluidReach::_lower(FluidType kind, int place, int level) {
    Levels& levels = mLevels[kind];
    if (levels.isEmpty()) {
        levels.needed.assign(mOpenFor.size(), kNever);
        levels.waiting.resize(std::size_t(mGrid.rows()));
    }
    int& needed = levels.needed[std::size_t(place)];
    if (level >= needed)
        return;
    needed = level;
    levels.waiting[std::size_t(level)].push_back(place);
    mHasChanged = true;
}

// Fluid that splashes may also get into an area from beside it.
void FluidReach::_lowerAll(FluidType kind, const AABB& area) {
    _forEachIn(area, mSetup.splash > 0 ? kMargin : 0,
               [&](GridCell cell) { _lower(kind, _placeOf(cell), _levelOf(kind, _placeOf(cell))); });
}

// If fluid gets to a goal from one place in the area of a lift, it does so from all places in this area.
void FluidReach::_lift() {
    for (Lift& lift : mLifts)
        for (int i = 0; i < kFluidTypeCount; ++i) {
            const auto kind = FluidType(i);
            if (lift.isUsed[std::size_t(i)] || mLevels[kind].isEmpty())
                continue;
            int highest = 0;
            for (const int place : lift.places)
                highest = std::max(highest, _levelOf(kind, place));
            const auto leadsOn = [&](int place) {
                return mLevels[kind].needed[std::size_t(place)] <= highest + _splashOf(kind);
            };
            if (std::none_of(lift.places.begin(), lift.places.end(), leadsOn))
                continue;
            lift.isUsed[std::size_t(i)] = true;
            for (const int place : lift.places)
                _lower(kind, place, _levelOf(kind, place));
        }
}

// Starts with the highest source, so that each place is handled once.
void FluidReach::_spreadPoison() {
    std::sort(mPoison.begin(), mPoison.end(), std::greater<>());
    std::vector<std::uint8_t> openFor = mOpenFor;
    std::vector<int> waiting;
    mPoisoned.clear();
    if (!mLifts.empty()) {   // lifts may carry the poison anywhere
        for (int place = 0; place < int(mOpenFor.size()); ++place)
            if (mOpenFor[std::size_t(place)])
                mPoisoned.push_back(place);
        return;
    }
    for (const Source& source : mPoison) {
        waiting.assign(1, source.place);
        while (!waiting.empty()) {
            const int middle = waiting.back();
            waiting.pop_back();
            for (const int row : {middle - mWidth, middle, middle + mWidth})
                for (int place = row - 1; place <= row + 1; ++place)
                    if (openFor[std::size_t(place)] >> kPoison & 1 &&
                        _levelOf(kPoison, place) <= source.highest) {
                        openFor[std::size_t(place)] = 0;
                        mPoisoned.push_back(place);
                        waiting.push_back(place);
                    }
        }
    }
}

// If poison gets into a pipe, it also spreads from the pipe's other end.
void FluidReach::_findPoisoned() {
    const Vector2 margin = mGrid.absoluteCellSize() * float(kMargin);
    const auto isReached = [&](const Prospects::Way* pipe) {
        const AABB entry(pipe->entry.min - margin, pipe->entry.max + margin);
        return std::any_of(mPoisoned.begin(), mPoisoned.end(), [&](int place) {
            return entry.contains(mGrid.getCellCenter({place % mWidth - 1, place / mWidth - 1}));
        });
    };
    std::vector<const Prospects::Way*> pipes;
    for (const Prospects::Way& way : mWays)
        if (way.from == kPoison && way.to == kPoison)
            pipes.push_back(&way);
    for (;;) {
        _spreadPoison();
        const auto reached = std::find_if(pipes.begin(), pipes.end(), isReached);
        if (reached == pipes.end())
            return;
        addPoison((*reached)->exit, (*reached)->rise);
        pipes.erase(reached);
    }
}

// Starts with the places of the lowest _levelOf(), so that each is handled once. A search spends most of its
// time in this function, so the function avoids calls.
void FluidReach::_spread(FluidType kind) {
    auto& waiting = mLevels[kind].waiting;
    int* const needed = mLevels[kind].needed.data();   // null for a fluid that can't get to a goal
    const std::uint8_t* const openFor = mOpenFor.data();
    const auto bit = std::uint8_t(1u << kind);
    for (int level = 0; level < int(waiting.size()); ++level) {
        std::vector<int>& places = waiting[std::size_t(level)];
        while (!places.empty()) {
            const int from = places.back();
            places.pop_back();
            if (needed[from] != level)
                continue;
            for (const int row : {from - mWidth, from, from + mWidth}) {
                const int own = _levelOf(kind, row), higher = own > level ? own : level;
                for (int place = row - 1; place <= row + 1; ++place)
                    if (openFor[place] & bit && higher < needed[place]) {
                        needed[place] = higher;
                        waiting[std::size_t(higher)].push_back(place);
                    }
            }
        }
    }
}

void FluidReach::_dye() {
    if (mPoisoned.empty() && !mPoison.empty())
        _findPoisoned();
    for (const int place : mPoisoned)
        if (const int needed = mLevels[kPoison].needed[std::size_t(place)]; needed != kNever)
            for (int kind = 0; kind < kFluidTypeCount; ++kind)
                if (kFluidKinds[kind].isDyed)
                    _lower(FluidType(kind), place, needed);
}

void FluidReach::search() {
    do {
        for (int kind = 0; kind < kFluidTypeCount; ++kind)
            _spread(FluidType(kind));
        mHasChanged = false;
        for (const int place : mCoal)
            if (_isOpen(kSteam, place))
                for (int kind = 0; kind < kFluidTypeCount; ++kind)
                    if (kFluidKinds[kind].boils)
                        _lower(FluidType(kind), place, _levelOf(FluidType(kind), place));
        if (!mLevels[kPoison].isEmpty())
            _dye();
        for (const Prospects::Way& way : mWays)
            if (isOpen(way.to, way.exit, way.rise))
                _lowerAll(way.from, way.entry);
        _lift();
    } while (mHasChanged);
}

}
