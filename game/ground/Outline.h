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

// The line around one sort of ground: along the cells' sides where they are long, across the corners where
// they make stairs. Open ground lies to the left of its direction.
class Outline {
public:
    struct Point {
        Vector2 position;
        GridCell cell;   // whose side it stands for
    };
    struct Line {
        int first;   // of points()
        int count;
        bool closed;
    };
    using Triangle = std::array<Vector2, 3>;

    // Goes around cells of `members` on their sides towards `outside`; the edge of the level has no line.
    // `reachesOver`: where a line meets other ground it ends on it, not before.
    Outline(MaterialSet members, MaterialSet outside, bool reachesOver = false);
    ~Outline();

    // `changes`: all cells that are not as they were at the last walk. The first one, and the next after a
    // reset, looks at every cell.
    void walk(const Grid& grid, std::span<const Material> cells, std::span<const CellChange> changes);
    void reset() { mEdges.clear(); }

    std::span<const Line> lines() const { return mLines; }
    std::span<const Point> pointsOf(const Line& line) const {
        return std::span(mPoints).subspan(std::size_t(line.first), std::size_t(line.count));
    }
    // What lies between the cells and the line where it cuts an inner corner.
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
    std::span<const Material> mCells;     // during a walk
    std::vector<std::uint8_t> mEdges;     // by cell, the sides towards the outside
    std::vector<std::uint8_t> mVisited;   // by cell
    std::vector<Step> mSteps;             // of the line that is being walked
    std::vector<Step> mBackSteps;
    std::vector<Line> mLines;
    std::vector<Point> mPoints;
    std::vector<Triangle> mCorners;
};

}
