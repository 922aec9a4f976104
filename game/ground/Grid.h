#pragma once

#include "engine/core/AABB.h"

#include <algorithm>

namespace Fluvo {

using Tessaro::AABB;
using Tessaro::Vector2;

struct GridCell {
    int column = 0;
    int row = 0;

    constexpr bool operator==(const GridCell&) const = default;
};

// Converts world positions to cells and back. `origin` is the outer corner of cell (0, 0). Levels have a
// negative height, because their row 0 is at the top and the world's y points up.
class Grid {
public:
    Grid() = default;
    Grid(Vector2 origin, int columns, int rows, float width, float height)
        : mOrigin(origin), mSize(width, height), mColumns(std::max(columns, 1)), mRows(std::max(rows, 1)),
          mCellSize(width / float(mColumns), height / float(mRows)) {}

    GridCell getCellAtPosition(Vector2 p) const {   // outside the grid, the nearest cell
        GridCell cell = getCellAtPositionUnclamped(p);
        return {std::clamp(cell.column, 0, mColumns - 1), std::clamp(cell.row, 0, mRows - 1)};
    }
    GridCell getCellAtPositionUnclamped(Vector2 p) const {
        return {_whole((p.x - mOrigin.x) / mCellSize.x), _whole((p.y - mOrigin.y) / mCellSize.y)};
    }
    Vector2 getCellCenter(GridCell cell) const {
        return mOrigin + mCellSize * 0.5f + mCellSize * Vector2(float(cell.column), float(cell.row));
    }

    Vector2 nearestCorner(Vector2 p) const {   // the nearest corner of a cell, also outside the grid
        const Vector2 cells = (p - mOrigin) / mCellSize;
        return mOrigin + mCellSize * Vector2(std::round(cells.x), std::round(cells.y));
    }

    bool contains(GridCell c) const {
        return c.column >= 0 && c.row >= 0 && c.column < mColumns && c.row < mRows;
    }
    int indexOf(GridCell c) const { return c.column + c.row * mColumns; }
    GridCell cellOf(int index) const { return {index % mColumns, index / mColumns}; }

    int columns() const { return mColumns; }
    int rows() const { return mRows; }
    int count() const { return mColumns * mRows; }
    Vector2 origin() const { return mOrigin; }
    Vector2 size() const { return mSize; }
    Vector2 cellSize() const { return mCellSize; }   // signed, like the grid's size
    Vector2 absoluteCellSize() const {
        return {mCellSize.x < 0 ? -mCellSize.x : mCellSize.x, mCellSize.y < 0 ? -mCellSize.y : mCellSize.y};
    }

private:
    static int _whole(float cells) {   // also safe for infinity and NaN
        constexpr float kFar = 1e9f;
        return int(std::min(std::max(-kFar, cells), kFar));
    }

    Vector2 mOrigin;
    Vector2 mSize = {1, 1};
    int mColumns = 1;
    int mRows = 1;
    Vector2 mCellSize = {1, 1};
};

}
