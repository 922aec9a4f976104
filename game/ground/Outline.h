#pragma once

#include "game/ground/Grid.h"
#include "game/ground/Material.h"

#include <array>
#include <cstdint>
#include <span>
#include <vector>

namespace Fluvo {

struct CellChange {
    GridCell cell;
    Material from;
    Material to;
};

// The outline of some materials, as lines. A line follows long edges, and runs diagonally where the cells
// form stairs. Open ground is to the left of its direction.
class Outline {
public:
    struct Point {
        Vector2 position;
        GridCell cell;   // the cell that this point belongs to
    };
    struct Line {
        int first;   // index of its first point
        int count;
        bool closed;
    };
    using Triangle = std::array<Vector2, 3>;

    // Lines run between cells of `members` and cells of `outside`; no line runs along the edge of the level.
    // `reachesOver`: a line that isn't closed runs on for one cell at each end, into the ground that it
    // meets.
    Outline(MaterialSet members, MaterialSet outside, bool reachesOver = false);
    ~Outline();

    // `changes`: all cells that have changed since the last call. The first call, and the next one after
    // reset(), looks at every cell.
    void walk(const Grid& grid, std::span<const Material> cells, std::span<const CellChange> changes);
    void reset() { mEdges.clear(); }

    std::span<const Line> lines() const { return mLines; }
    std::span<const Point> pointsOf(const Line& line) const {
        return std::span(mPoints).subspan(std::size_t(line.first), std::size_t(line.count));
    }
    // Where a line cuts off an inner corner: the triangle between the line and the corner.
    std::span<const Triangle> corners() const { return mCorners; }

private:
    enum Pass { Clockwise, CounterClockwise };
    struct Step;

    void _updateEdges(std::span<const CellChange> changes);
    void _walkFrom(GridCell start);
    bool _follow(GridCell start, GridCell cell, int direction, Pass pass, std::vector<Step>& steps);
    void _findCorners(bool closed);
    void _roundCorners(bool closed);
    void _addLine(bool closed);
    Material _at(GridCell cell) const { return mCells[std::size_t(mGrid.indexOf(cell))]; }
    std::uint8_t _edgesOf(GridCell cell) const { return mEdges[std::size_t(mGrid.indexOf(cell))]; }

    const MaterialSet mMembers;
    const MaterialSet mOutside;
    const bool mReachesOver;
    Grid mGrid;
    std::span<const Material> mCells;     // only set during walk()
    std::vector<std::uint8_t> mEdges;     // by cell: its sides towards `outside`
    std::vector<std::uint8_t> mVisited;   // by cell
    std::vector<Step> mSteps;             // of the current line
    std::vector<Step> mBackSteps;
    std::vector<Line> mLines;
    std::vector<Point> mPoints;
    std::vector<Triangle> mCorners;
};

}
