// Finds particles that are near each other, by sorting them into cells that are as large as their reach.

#include "game/ground/FluidContacts.h"

#include <algorithm>

namespace Fluvo {
namespace {

using namespace Lanes;

// The square of kReach, less a margin for rounding errors.
constexpr float kReachSquared = 6.249995f;
// In units. Pairs that find() sees further apart than this rarely have to be moved apart by separate().
constexpr float kClose = 1.3f;

// By set of lanes, with one bit per lane: the numbers of the lanes in the set, and how many there are.
struct alignas(32) Packing {
    std::int32_t lanes[4];
    std::int32_t count;
};
// Set 5 has bits 0 and 2, so its entry starts with lanes 0 and 2 and its count is 2. The zeros
// after them are only padding.
constexpr Packing kPacking[16] = {
    {{0, 0, 0, 0}, 0}, {{0, 0, 0, 0}, 1}, {{1, 0, 0, 0}, 1}, {{0, 1, 0, 0}, 2},
    {{2, 0, 0, 0}, 1}, {{0, 2, 0, 0}, 2}, {{1, 2, 0, 0}, 2}, {{0, 1, 2, 0}, 3},
    {{3, 0, 0, 0}, 1}, {{0, 3, 0, 0}, 2}, {{1, 3, 0, 0}, 2}, {{0, 1, 3, 0}, 3},
    {{2, 3, 0, 0}, 2}, {{0, 2, 3, 0}, 3}, {{1, 2, 3, 0}, 3}, {{0, 1, 2, 3}, 4},
};
constexpr unsigned kFirstLanes[5] = {0, 1, 3, 7, 15};

}

// Positions outside the bounds fall into the nearest border cell. With 10 columns the result is in
// columns 1 to 8, so 0 and 9 stay empty and a neighbour never wraps into another row. The limit is
// applied before the conversion, because a float too large for an int must not be converted.
int FluidContacts::_cellOf(Vector2 position) const {
    const Vector2 at = (position - mOrigin) * (1 / kReach);
    const int column = at.x > 0 ? int(std::min(at.x, float(mColumns - 3))) : 0;
    const int row = at.y > 0 ? int(std::min(at.y, float(mRows - 2))) : 0;
    return column + 1 + row * mColumns;
}

// A counting sort: counts the particles of each cell, finds out where each cell begins, then fills the cells.
void FluidContacts::_sort(std::span<const int> particles, const Vector2* position) {
    // Clears only the range that the last sort used; the rest is still 0.
    std::fill(mCellStart.begin() + mFirstCell, mCellStart.begin() + mLastCell + 1, 0);
    mCount = int(particles.size());
    const int steamLayer = mColumns * mRows;
    int firstCell = particles.empty() ? 0 : int(mCellStart.size()) - 1, lastCell = 0;
    unsigned kinds = 0;
    for (int particle : particles) {
        const int kind = mKindOf[std::size_t(particle)];
        // Steam gets the same cell in a second layer, so the search never compares it with other
        // fluids.
        const int cell = _cellOf(position[particle]) + (kind == kSteam ? steamLayer : 0);
        kinds |= 1u << kind;
        mCell[std::size_t(particle)] = cell;
        ++mCellStart[std::size_t(cell)];
        firstCell = std::min(firstCell, cell);
        lastCell = std::max(lastCell, cell);
    }
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        mHasKind[kind] = kinds >> kind & 1;
    mFirstCell = firstCell;
    // The sums must reach past the last cell in use, because _searchCells() reads the entry at
    // cell + mColumns + 2.
    mLastCell = std::min(lastCell + mColumns + 2, int(mCellStart.size()) - 1);
    std::uint16_t sum = 0;
    // Each entry now holds the end of its cell, and the loop below counts it down to the start.
    // Counts of 2, 0, 3 become 2, 2, 5 and finally 0, 2, 2.
    for (int cell = mFirstCell; cell <= mLastCell; ++cell)
        mCellStart[std::size_t(cell)] = sum = std::uint16_t(sum + mCellStart[std::size_t(cell)]);
    for (std::size_t i = particles.size(); i-- > 0;) {
        const int particle = particles[i];
        const std::size_t place = --mCellStart[std::size_t(mCell[std::size_t(particle)])];
        mOrder[place] = std::uint16_t(particle);
        mX[place] = position[particle].x;
        mY[place] = position[particle].y;
        mKind[place] = mKindOf[std::size_t(particle)];
    }
    // Alternates between the two fillers, so that mCount and mCount + 1, which _measure() uses as
    // a pair, are different particles.
    for (int i = 0; i < 4; ++i)
        mOrder[std::size_t(mCount + i)] = std::uint16_t(kFluidTypeCount * mPerKind + i % kFillers);
}

void FluidContacts::_search() {
    mClose.count = mLoose.count = mUnlike.count = 0;
    // Steam doesn't count here, since it has its own layer. With only one of the other kinds, the
    // comparison of kinds can be left out.
    if (mHasKind[kWater] + mHasKind[kPoison] + mHasKind[kOoze] + mHasKind[kMud] > 1)
        _searchCells<true>();
    else
        _searchCells<false>();
}

// To find each pair once, a particle is only compared with the rest of its cell, the next cell, and three
// cells of the next row.
template <bool mixed> void FluidContacts::_searchCells() {
    // Jumps from one occupied cell to the next, since `end` is where the next one begins in
    // mOrder.
    for (int begin = 0, end = 0; begin < mCount; begin = end) {
        const int cell = mCell[mOrder[std::size_t(begin)]];
        end = mCellStart[std::size_t(cell + 1)];
        // Cells that follow each other in a row are also consecutive in mOrder, so two runs are
        // enough: the rest of this cell with the next one, and the three cells below.
        const int beside = mCellStart[std::size_t(cell + 2)];
        const int below = mCellStart[std::size_t(cell + mColumns - 1)];
        const int belowEnd = mCellStart[std::size_t(cell + mColumns + 2)];
        // The most hits this cell can add to a list, plus 64: append() writes four places even for
        // fewer hits, and _measure() fills up to 31 places after the last.
        const std::size_t most = std::size_t((end - begin) * (beside - begin + belowEnd - below) + 64);
        for (List* list : {&mClose, &mLoose, &mUnlike})
            if (list->hits.size() < std::size_t(list->count) + most)
                list->hits.resize(2 * (std::size_t(list->count) + most));
        // Must come after the resizing, which may move the arrays.
        Ends ends = {mClose.hits.data() + mClose.count, mLoose.hits.data() + mLoose.count,
                     mUnlike.hits.data() + mUnlike.count};
        for (int i = begin; i < end; ++i) {
            mFirstClose[std::size_t(i)] = std::uint32_t(ends.close - mClose.hits.data());
            mFirstLoose[std::size_t(i)] = std::uint32_t(ends.loose - mLoose.hits.data());
            _searchRun<mixed>(i, i + 1, beside, ends);
            _searchRun<mixed>(i, below, belowEnd, ends);
        }
        mClose.count = int(ends.close - mClose.hits.data());
        mLoose.count = int(ends.loose - mLoose.hits.data());
        mUnlike.count = int(ends.unlike - mUnlike.hits.data());
    }
    // An end mark, so that the hits of the last particle also end where the next entry begins.
    mFirstClose[std::size_t(mCount)] = std::uint32_t(mClose.count);
    mFirstLoose[std::size_t(mCount)] = std::uint32_t(mLoose.count);
}

template <bool mixed> void FluidContacts::_searchRun(int i, int from, int to, Ends& ends) {
    const Floats x = all(mX[std::size_t(i)]), y = all(mY[std::size_t(i)]);
    const std::int32_t kind = mKind[std::size_t(i)];
    for (int j = from; j < to; j += 4) {
        const Floats dx = load<Floats>(&mX[std::size_t(j)]) - x, dy = load<Floats>(&mY[std::size_t(j)]) - y;
        const Floats square = dx * dx + dy * dy;
        // Ignores lanes past the end of the run: with two particles left, the mask is 3.
        unsigned near = bitsOf(square < all(kReachSquared)) & kFirstLanes[std::min(to - j, 4)];
        // The lane number is added to the low 16 bits, which hold j. For i = 5, j = 8 and lanes 0
        // and 2, the hits are (5, 8) and (5, 10).
        const std::int32_t base = std::int32_t(Hit(i) << 16 | Hit(j));
        const auto append = [&](Hit* hits, unsigned lanes) {
            // Stores four hits but advances only by the count, so the next call overwrites the
            // surplus.
            store(hits, load<Ints>(kPacking[lanes].lanes) + Ints{base, base, base, base});
            return hits + kPacking[lanes].count;
        };
        if constexpr (mixed) {
            const unsigned alike =
                near & bitsOf(load<Ints>(&mKind[std::size_t(j)]) == Ints{kind, kind, kind, kind});
            if (near != alike)
                ends.unlike = append(ends.unlike, near & ~alike);
            near = alike;
        }
        const unsigned close = near & bitsOf(square < all(kClose * kClose));
        ends.close = append(ends.close, close);
        ends.loose = append(ends.loose, near & ~close);
    }
}

// Takes whole cells, so some of the particles found may be outside the box.
void FluidContacts::findIn(const AABB& box, std::vector<int>& found) const {
    const Vector2 margin(1, 1);   // particles have moved since they were sorted
    const int first = _cellOf(box.min - margin), last = _cellOf(box.max + margin);
    const int width = last % mColumns - first % mColumns;
    // Visits the same cells in both layers, the second being that of steam. Cells outside the
    // range in use hold no particles and are skipped.
    for (int layer : {0, mColumns * mRows})
        for (int row = first + layer; row <= last + layer; row += mColumns)
            for (int cell = std::max(row, mFirstCell); cell <= std::min(row + width, mLastCell - 1); ++cell)
                for (int i = mCellStart[std::size_t(cell)]; i < mCellStart[std::size_t(cell + 1)]; ++i)
                    found.push_back(mOrder[std::size_t(i)]);
}

// The new particle takes the old one's place in mOrder, so hits that refer to this place now mean
// the new one. The groups of four hold particle numbers and keep the old one until the next
// find().
void FluidContacts::replace(int particle, int by) {
    const std::size_t cell = std::size_t(mCell[std::size_t(particle)]);
    mCell[std::size_t(by)] = int(cell);
    for (int i = mCellStart[cell]; i < mCellStart[cell + 1]; ++i)
        if (mOrder[std::size_t(i)] == particle)
            mOrder[std::size_t(i)] = std::uint16_t(by);
    mDensity[std::size_t(by)] = mDensity[std::size_t(particle)];
}

}
