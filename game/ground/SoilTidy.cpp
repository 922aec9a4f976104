/*
 * Checks a range of cells column by column and empties those that look ragged. tidySoil() drives
 * the walk, and Tidying::tidy() judges one cell by its material and neighbours: gaps may be
 * widened or have the dirt around them cleared, while soil goes if it is alone, loose, sticking
 * out or clinging to rock. If tidy() returns true, the walk steps back, because the change may
 * alter the verdict on earlier cells. Cells are only emptied here, not filled, so the walk comes
 * to an end.
 */
#include "game/ground/SoilTidy.h"

#include "game/ground/Soil.h"

#include <bitset>

namespace Fluvo {
namespace {

constexpr GridCell kUp{0, -1}, kDown{0, 1}, kLeft{-1, 0}, kRight{1, 0};

GridCell operator+(GridCell a, GridCell b) { return {a.column + b.column, a.row + b.row}; }

// A cell with one of these patterns of neighbours is removed. A pattern has one bit for each neighbour that
// isn't empty, row by row from the upper left.
const std::bitset<256>& loosePatterns() {
    // The bits are 1 upper left, 2 up, 4 upper right, 8 left, 16 right, 32 lower left, 64 down and
    // 128 lower right. So 24 is a cell with neighbours only to its left and right, and 0 is one
    // that stands alone.
    static const std::bitset<256> sPatterns = [] {
        std::bitset<256> patterns;
        for (int pattern : {40,  9,  3,   6,  20,  144, 192, 96,  8,  1,  2,   4,   16,  128, 64,  32, 24,
                            129, 66, 36,  57, 71,  156, 226, 120, 75, 30, 210, 189, 231, 108, 139, 54, 209,
                            48,  17, 65,  68, 12,  136, 130, 34,  72, 10, 18,  80,  19,  84,  200, 42, 153,
                            195, 60, 102, 13, 203, 62,  110, 160, 33, 5,  132, 219, 126, 0})
            patterns.set(std::size_t(pattern));
        return patterns;
    }();
    return sPatterns;
}

class Tidying {
public:
    Tidying(Soil& soil, bool rockCrumbles) : mSoil(soil), mGrid(soil.grid()), mRockCrumbles(rockCrumbles) {}

    // Returns true if cells that were tidied before must be checked again.
    bool tidy(GridCell cell) {
        switch (mSoil.at(cell)) {
        case kEmpty:
            return _tidyGap(cell);
        case kAlgae:
        case kCoal:
            if (!_hasCompany(cell))
                mSoil.set(cell, kEmpty);
            return false;
        default:
            return (mRockCrumbles || !_isInThinWall(cell)) && _tidySolid(cell);
        }
    }

private:
    // Everything outside the grid counts as empty. The loops in _hangs() need this to stop at the
    // sides.
    Material _at(GridCell c) const { return mGrid.contains(c) ? mSoil.at(c) : kEmpty; }
    bool _is(GridCell c, MaterialSet set) const { return has(set, _at(c)); }

    int _patternAround(GridCell c) const {
        int pattern = 0, bit = 1;
        for (int dy = -1; dy <= 1; ++dy)
            for (int dx = -1; dx <= 1; ++dx)
                if (dx || dy) {
                    pattern |= _at({c.column + dx, c.row + dy}) != kEmpty ? bit : 0;
                    bit <<= 1;
                }
        return pattern;
    }

    // True for rock in a wall that is two cells thick.
    bool _isInThinWall(GridCell c) const {
        const auto isRock = [&](int x, int y) { return _is(c + GridCell{x, y}, kRocks); };
        const auto isThick = [&](int x, int y) {
            // The block of four must go on diagonally. In a wall of columns 4 and 5, a cell in
            // column 4 looks for rock in column 6, finds none, and so the wall is thin.
            return isRock(x, 0) && isRock(0, y) && isRock(x, y) && isRock(2 * x, 2 * y);
        };
        // A straight line one cell thick has rock along one axis only, so it fails here and isn't
        // protected.
        return isRock(0, 0) && (isRock(-1, 0) || isRock(1, 0)) && (isRock(0, -1) || isRock(0, 1)) &&
               !isThick(-1, -1) && !isThick(1, -1) && !isThick(-1, 1) && !isThick(1, 1);
    }

    // Diagonal neighbours count, so two cells that touch at a corner keep each other.
    bool _hasCompany(GridCell c) const {
        for (int dy = -1; dy <= 1; ++dy)
            for (int dx = -1; dx <= 1; ++dx)
                if ((dx || dy) && _at({c.column + dx, c.row + dy}) == mSoil.at(c))
                    return true;
        return false;
    }

    bool _tidyGap(GridCell cell) {
        constexpr MaterialSet air = only(kEmpty) | only(kAlgae);
        const bool up = _is(cell + kUp, air), down = _is(cell + kDown, air);
        const bool left = _is(cell + kLeft, air), right = _is(cell + kRight, air);
        // No open side means a closed hole, one a dead end, and two a passage or a bend. Places
        // with more open sides are left alone.
        switch (up + down + left + right) {
        case 0:
            return _clearAround(cell);
        case 1:
            _widen(cell, up ? kUp : down ? kDown : left ? kLeft : kRight);
            break;
        case 2:
            // With two open sides, equal values mean that they are opposite. At a bend up and down
            // differ, and nothing is widened.
            if (up == down)
                _widen(cell, up ? kUp : kLeft);
            break;
        }
        return false;
    }

    // The uppermost row holds up the grass, or whatever else is above the level.
    bool _canFall(GridCell cell) const { return cell.row > 0 && _at(cell) == kDirt; }

    bool _clearAround(GridCell cell) {
        bool fell = false;
        for (int dx = -1; dx <= 1; ++dx)
            for (int dy = -1; dy <= 1; ++dy)
                if (const GridCell c = {cell.column + dx, cell.row + dy}; _canFall(c)) {
                    mSoil.set(c, kEmpty);
                    fell = true;
                }
        return fell;
    }

    // Widens a crack that is one cell wide, along its whole length.
    void _widen(GridCell cell, GridCell way) {
        const bool upright = way.column == 0;
        const GridCell a = upright ? kLeft : kUp, b = upright ? kRight : kDown;
        const bool backwards = way == kDown || way == kLeft;
        for (; mGrid.contains(cell) && _is(cell, kOpenGround); cell = cell + way) {
            const GridCell first = cell + (backwards ? b : a), second = cell + (backwards ? a : b);
            // This must be read before a side is cleared, since the cleared cell would count as
            // open and end the walk after one step.
            const bool narrow = !_is(first, kOpenGround) && !_is(second, kOpenGround);
            if (_canFall(first))
                mSoil.set(first, kEmpty);
            else if (_canFall(second))
                mSoil.set(second, kEmpty);
            if (!narrow)
                return;
        }
    }

    bool _tidySolid(GridCell cell) {
        const auto [column, row] = cell;
        if (row == 0 && _hangs(cell))
            mSoil.set(cell, kEmpty);
        // The patterns take everything beyond the edge as empty, so they can't judge cells on the
        // edge.
        if (column == 0 || row == 0 || column == mGrid.columns() - 1 || row == mGrid.rows() - 1)
            return false;
        const int pattern = _patternAround(cell);
        if (!loosePatterns()[std::size_t(pattern)] && !_sticksOut(cell, pattern) && !_clingsToRock(cell))
            return false;
        mSoil.set(cell, kEmpty);
        return true;
    }

    // True for a narrow piece of the uppermost row with nothing below it.
    bool _hangs(GridCell cell) const {
        constexpr int kWidest = 4;
        // Starting at the left end gives each cell of the piece the same answer. A piece of four
        // cells can hang, but at the fifth the width exceeds the limit.
        while (_at(cell + kLeft) != kEmpty)
            cell = cell + kLeft;
        int width = 0;
        for (; _at(cell) != kEmpty; cell = cell + kRight)
            if (++width > kWidest || _at(cell) != kDirt || _at(cell + kDown) != kEmpty)
                return false;
        return true;
    }

    // True for dirt one cell thick between rock and air, which would look like two dark lines.
    bool _clingsToRock(GridCell cell) const {
        if (mSoil.at(cell) != kDirt)
            return false;
        const auto isSkin = [&](GridCell out, GridCell in) {
            return _at(cell + out) == kEmpty && _is(cell + in, kRocks);
        };
        return isSkin(kUp, kDown) || isSkin(kDown, kUp) || isSkin(kLeft, kRight) || isSkin(kRight, kLeft);
    }

    // True for the corner of a block that is two cells wide, and for a single cell of rock.
    bool _sticksOut(GridCell cell, int pattern) {
        const Material material = mSoil.at(cell);
        if (material == kFixed)
            return false;
        const bool up = cell.row >= 2, left = cell.column >= 2;
        const bool down = cell.row < mGrid.rows() - 2, right = cell.column < mGrid.columns() - 2;
        const auto holds = [&](int dx, int dy) {
            return !_is({cell.column + dx, cell.row + dy}, kOpenGround);
        };
        bool out = false;
        // These are the corners of a block: 11 = 1 + 2 + 8 has neighbours above and to the left,
        // so it is the lower right corner. 22 is the lower left one, 104 the upper right and 208
        // the upper left.
        switch (pattern) {
        case 11:
            // The corner goes only if the soil reaches a second cell up or to the left, so a block
            // of two by two isn't nibbled away from here.
            out = up && left && (holds(0, -2) || holds(-2, 0));
            break;
        case 22:
            out = up && right && (holds(0, -2) || holds(2, 0));
            break;
        case 104:
            out = down && left && (holds(-2, 0) || holds(0, 2));
            break;
        case 208:
            out = true;
            // If the other three cells have the patterns of the remaining corners, this is a free
            // block of two by two. They go here, and the caller clears the cell itself.
            if (material == kDirt && right && down && _patternAround(cell + kRight) == 104 &&
                _patternAround(cell + kDown) == 22 && _patternAround(cell + kRight + kDown) == 11)
                for (GridCell other : {kRight, kDown, kRight + kDown})
                    mSoil.set(cell + other, kEmpty);
            break;
        }
        return out || (has(kRocks, material) && !_is(cell + kUp, kRocks) && !_is(cell + kDown, kRocks) &&
                       !_is(cell + kLeft, kRocks) && !_is(cell + kRight, kRocks));
    }

    Soil& mSoil;
    const Grid& mGrid;
    const bool mRockCrumbles;
};

}

// The range must lie within the grid, because tidy() reads its own cell without the check in
// _at(). Widening a crack or clearing around a hole can also empty cells beyond the range.
void tidySoil(Soil& soil, GridCell first, GridCell last, bool rockCrumbles) {
    Tidying tidying(soil, rockCrumbles);
    for (int column = first.column; column <= last.column; ++column)
        for (int row = first.row; row <= last.row; ++row)
            if (tidying.tidy({column, row})) {
                // Cells that were checked before may have lost their support.
                if (column - 2 >= first.column)
                    column -= 2;
                // The loop still adds one to the row: after a change at column 10, row 10, the
                // walk goes on at column 8, row 9, and then takes columns 9 and 10 in full.
                if (row - 2 >= first.row)
                    row -= 2;
            }
}

}
