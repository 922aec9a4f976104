#include "game/ground/Outline.h"

#include <algorithm>
#include <bit>

namespace Fluvo {

// One cell that the outline passes.
struct Outline::Step {
    enum Mark : std::uint8_t { OuterCorner, InnerTurn, Plain };
    struct Row;

    GridCell cell;
    GridCell standsFor;   // the cell that the points belong to, usually `cell`
    int edges;            // the open sides, Top to Left
    Mark mark = Plain;
    bool hasA = false;   // the line goes through these points, first a, then b
    bool hasB = false;
    Vector2 a = {};
    Vector2 b = {};

    void enterAt(Vector2 point) {
        hasA = true;
        a = point;
    }
    void leaveAt(Vector2 point) {
        hasB = true;
        b = point;
    }
};

namespace {

// The sides of a cell, also used as directions.
enum Side { Top = 1, Right = 2, Bottom = 4, Left = 8 };

GridCell moved(GridCell c, int side) {
    return {c.column + (side == Right) - (side == Left), c.row + (side == Bottom) - (side == Top)};
}

int turned(int side, bool clockwise) {
    return clockwise ? (side == Left ? Top : side * 2) : (side == Top ? Left : side / 2);
}

// How the line runs past a cell, by its open sides.
struct Course {
    int direction[2];       // for a clockwise and a counter-clockwise walk
    int start[2], end[2];   // the corners where it enters and leaves, in half cells from the centre
    // If the line turns here: the open sides of the cells along the next edge, and along the previous one.
    // -1: there is no such edge.
    int ahead, behind;
};
constexpr Course kCourses[16] = {
    {{1, 1}, {1, 1}, {1, 1}, -1, -1},    {{2, 8}, {-1, 1}, {1, 1}, 8, 1},
    {{4, 1}, {1, 1}, {1, -1}, 1, 2},     {{4, 8}, {1, 1}, {1, 1}, 1, -1},
    {{8, 2}, {1, -1}, {-1, -1}, 2, 4},   {{2, 8}, {-1, 1}, {1, 1}, 8, 1},
    {{8, 1}, {1, -1}, {1, -1}, 2, -1},   {{8, 8}, {1, -1}, {1, 1}, 2, -1},
    {{1, 4}, {-1, -1}, {-1, 1}, 4, 8},   {{2, 4}, {-1, 1}, {-1, 1}, 8, -1},
    {{4, 1}, {1, 1}, {1, -1}, 1, -1},    {{4, 4}, {1, 1}, {-1, 1}, 1, -1},
    {{1, 2}, {-1, -1}, {-1, -1}, 4, -1}, {{2, 2}, {-1, 1}, {-1, -1}, 8, -1},
    {{1, 1}, {-1, -1}, {1, -1}, 4, -1},  {{1, 1}, {1, 1}, {1, 1}, -1, -1},
};

// With `reachesOver`: the open side of the last cell of a line, by the open sides of the cell before it.
constexpr int kReach[2][16] = {{0, 1, 2, 2, 4, 1, 4, 4, 8, 1, 2, 2, 8, 1, 8, 0},
                               {0, 1, 2, 1, 4, 1, 2, 1, 8, 8, 2, 8, 4, 4, 2, 0}};

// Outer corners that the line goes around, as the open sides of three cells: the cell itself, the previous
// one and the next one.
constexpr int kOuterCorners[][3] = {{3, 1, 2},  {3, 1, 6},  {3, 9, 2},  {6, 2, 4}, {6, 2, 12}, {6, 3, 4},
                                    {12, 4, 8}, {12, 4, 9}, {12, 6, 8}, {9, 8, 1}, {9, 8, 3},  {9, 12, 1}};

// Corners between two other corners, as in a crumb of six cells. Walls run straight past them, but the drawn
// outline has to go around them.
constexpr int kCrumbCorners[][3] = {{3, 9, 6}, {6, 3, 12}, {12, 6, 9}, {9, 12, 3}};

// How many cells a rounded corner may take from each of its edges.
constexpr int kRoundness[kMaterialCount] = {0, 5, 5, 5, 1, 1, 2};

Vector2 cornerOf(const Grid& grid, GridCell cell, const int (&offset)[2]) {
    return grid.getCellCenter(cell) +
           grid.absoluteCellSize() * 0.5f * Vector2(float(offset[0]), float(offset[1]));
}

}

// The steps of one line. In a closed line, indices continue past both ends.
struct Outline::Step::Row {
    std::vector<Step>& steps;
    bool closed;

    int count() const { return int(steps.size()); }
    Step& at(int i) const { return steps[std::size_t((i % count() + count()) % count())]; }
    bool contains(int i) const { return closed || (i >= 0 && i < count()); }

    // The length in cells of the edges after and before a turn, counted up to `most`. If an edge has a turn
    // at both ends, each turn gets half of it.
    int edgeAhead(int turn, int most) const;
    int edgeBehind(int turn, int most) const;

    // Cuts off a turn, from `behind` cells before it to `ahead` cells after it.
    void cutTurn(int turn, int ahead, int behind, const Grid& grid, std::vector<Triangle>& corners) const;
};

int Outline::Step::Row::edgeAhead(int turn, int most) const {
    const int edge = kCourses[at(turn).edges].ahead;
    int length = 0;
    for (int i = turn + 1; contains(i) && length <= most; ++i) {
        const bool sameEdge = at(i).edges == edge;
        if (sameEdge && at(i).mark == InnerTurn)
            return (length + 1) / 2;
        ++length;
        if (!sameEdge)
            break;
    }
    return length;
}

int Outline::Step::Row::edgeBehind(int turn, int most) const {
    const int edge = kCourses[at(turn).edges].behind;
    if (at(turn).edges != edge)
        return 0;
    int length = 0;
    for (int i = turn - 1; contains(i) && length <= most && i > turn - count(); --i) {
        const bool sameEdge = at(i).edges == edge;
        if (!sameEdge && at(i).mark == InnerTurn)
            return (length + 1) / 2 - 1;
        ++length;
        if (!sameEdge)
            break;
    }
    return length;
}

void Outline::Step::Row::cutTurn(int i, int ahead, int behind, const Grid& grid,
                                 std::vector<Triangle>& corners) const {
    Step& turn = at(i);
    Step& next = at(i + 1);
    Step& first = behind > 0 ? at(i - behind) : turn;
    Step& last = ahead >= 2 ? at(i + ahead) : next;
    first.leaveAt(cornerOf(grid, first.cell, kCourses[first.edges].start));
    last.enterAt(cornerOf(grid, last.cell, kCourses[last.edges].end));

    const Vector2 middle = (grid.getCellCenter(turn.cell) + grid.getCellCenter(next.cell)) * 0.5f;
    if (behind <= 0 || ahead < 2) {
        corners.push_back({first.b, last.a, middle});
        return;
    }
    // Between two long edges, the line has one more corner, in the open cell beside the turn.
    const int side = turn.edges == Bottom || turn.edges == Right || turn.edges == Top ? turn.edges : Left;
    turn.standsFor = moved(turn.cell, side);
    turn.leaveAt(cornerOf(grid, turn.standsFor, kCourses[turn.edges].start));
    corners.push_back({first.b, turn.b, middle});
    corners.push_back({turn.b, last.a, middle});
}

Outline::Outline(MaterialSet members, MaterialSet outside, bool reachesOver)
    : mMembers(members), mOutside(outside), mReachesOver(reachesOver) {}
Outline::~Outline() = default;

void Outline::walk(const Grid& grid, std::span<const Material> cells, std::span<const CellChange> changes) {
    mGrid = grid;
    mCells = cells;
    mLines.clear();
    mPoints.clear();
    mCorners.clear();
    _updateEdges(changes);
    mVisited.assign(cells.size(), 0);
    for (int column = 0; column < grid.columns(); ++column)
        for (int row = 0; row < grid.rows(); ++row)
            if (_edgesOf({column, row}) && !mVisited[std::size_t(grid.indexOf({column, row}))])
                _walkFrom({column, row});
    mCells = {};
}

void Outline::_updateEdges(std::span<const CellChange> changes) {
    const auto update = [&](GridCell cell) {
        int edges = 0;
        if (has(mMembers, _at(cell)))
            for (int side : {Top, Right, Bottom, Left})
                if (const GridCell beside = moved(cell, side);
                    mGrid.contains(beside) && has(mOutside, _at(beside)))
                    edges |= side;
        mEdges[std::size_t(mGrid.indexOf(cell))] = std::uint8_t(edges);
    };
    if (mEdges.size() != mCells.size()) {
        mEdges.resize(mCells.size());
        for (int i = 0; i < mGrid.count(); ++i)
            update(mGrid.cellOf(i));
        return;
    }
    for (const CellChange& change : changes) {
        update(change.cell);
        for (int side : {Top, Right, Bottom, Left})
            if (mGrid.contains(moved(change.cell, side)))
                update(moved(change.cell, side));
    }
}

void Outline::_walkFrom(GridCell start) {
    mSteps.clear();
    mBackSteps.clear();
    const bool closed = _follow(start, start, Top, Clockwise, mSteps);
    if (!closed) {
        const int back = kCourses[_edgesOf(start)].direction[CounterClockwise];
        if (mGrid.contains(moved(start, back)))
            _follow(start, moved(start, back), back, CounterClockwise, mBackSteps);
        std::reverse(mBackSteps.begin(), mBackSteps.end());
        mSteps.insert(mSteps.begin(), mBackSteps.begin(), mBackSteps.end());
    }
    _findCorners(closed);
    _roundCorners(closed);
    _addLine(closed);
}

// Returns true if the line is closed.
bool Outline::_follow(GridCell start, GridCell cell, int direction, Pass pass, std::vector<Step>& steps) {
    const auto isMember = [&](GridCell c) { return has(mMembers, _at(c)); };
    bool justTurned = false;
    int lastEdges = 0;
    for (;;) {
        std::uint8_t& visited = mVisited[std::size_t(mGrid.indexOf(cell))];
        if (!isMember(cell) || visited) {
            if (mReachesOver)
                steps.push_back({cell, cell, kReach[pass][lastEdges]});
            return false;
        }
        lastEdges = _edgesOf(cell);
        GridCell next;
        if (lastEdges) {
            steps.push_back({cell, cell, lastEdges});
            visited = 1;
            direction = kCourses[lastEdges].direction[pass];
            justTurned = false;
            next = moved(cell, direction);
        } else {   // there is soil ahead: an inner corner
            if (justTurned)
                return false;
            direction = turned(direction, pass == CounterClockwise);
            justTurned = true;
            next = moved(cell, direction);
        }
        if (!mGrid.contains(next))
            return false;
        // If the next cell has an edge, but the line along that edge doesn't come from this cell, the next
        // cell belongs to another part of the outline. This line then turns before it.
        if (lastEdges && isMember(next) && _edgesOf(next) &&
            moved(next, kCourses[_edgesOf(next)].direction[1 - pass]) != cell) {
            direction = turned(direction, pass == CounterClockwise);
            justTurned = true;
            next = moved(next, direction);
            if (!mGrid.contains(next))
                return false;
        }
        if (next == start)
            return true;
        cell = next;
    }
}

void Outline::_findCorners(bool closed) {
    const int count = int(mSteps.size());
    for (int i = 0; i < (closed ? count : count - 1); ++i) {
        Step& step = mSteps[std::size_t(i)];
        const Step& next = mSteps[std::size_t((i + 1) % count)];
        // The line goes around both corners of a tip, which has three open sides. Otherwise, the long edge
        // beside the tip would look slanted.
        if (mReachesOver && std::popcount(unsigned(step.edges)) == 3) {
            step.enterAt(cornerOf(mGrid, step.cell, kCourses[step.edges].end));
            step.leaveAt(cornerOf(mGrid, step.cell, kCourses[step.edges].start));
        }
        const int before = i > 0 || closed ? mSteps[std::size_t((i + count - 1) % count)].edges : -1;
        const int direction = kCourses[step.edges].direction[Clockwise];
        const int dx = next.cell.column - step.cell.column, dy = next.cell.row - step.cell.row;
        if ((direction == Top && dx < 0) || (direction == Right && dy < 0) ||
            (direction == Bottom && dx > 0) || (direction == Left && dy > 0))
            step.mark = Step::InnerTurn;
        else {
            const auto isOneOf = [&](std::span<const int[3]> corners) {
                return std::ranges::any_of(corners, [&](const int(&corner)[3]) {
                    return step.edges == corner[0] && before == corner[1] && next.edges == corner[2];
                });
            };
            if (isOneOf(kOuterCorners) || (mReachesOver && isOneOf(kCrumbCorners))) {
                step.mark = Step::OuterCorner;
                step.leaveAt(cornerOf(mGrid, step.cell, kCourses[step.edges].start));
            }
        }
    }
}

// Cuts off inner turns: the line leaves one long edge some cells before the turn, and joins the next edge
// some cells after the turn.
void Outline::_roundCorners(bool closed) {
    const Step::Row row = {mSteps, closed};
    for (int i = 0; i < (closed ? row.count() : row.count() - 1); ++i) {
        if (row.at(i).mark != Step::InnerTurn)
            continue;
        const int round = std::min(kRoundness[_at(row.at(i).cell)], kRoundness[_at(row.at(i + 1).cell)]);
        const int ahead = std::min(row.edgeAhead(i, 2 * round), round);
        const int behind = std::min(row.edgeBehind(i, 2 * round), round - 1);
        row.cutTurn(i, ahead, behind, mGrid, mCorners);
    }
}

void Outline::_addLine(bool closed) {
    const int first = int(mPoints.size());
    const auto add = [&](Vector2 point, GridCell cell) {
        if (int(mPoints.size()) == first || (point - mPoints.back().position).lengthSquared() > 0.01f)
            mPoints.push_back({point, cell});
    };
    for (const Step& step : mSteps) {
        if (step.hasA)
            add(step.a, step.standsFor);
        else if (!closed && &step == &mSteps.front())
            add(cornerOf(mGrid, step.cell, kCourses[step.edges].start), step.standsFor);
        else if (!closed && &step == &mSteps.back())
            add(cornerOf(mGrid, step.cell, kCourses[step.edges].end), step.standsFor);
        if (step.hasB)
            add(step.b, step.standsFor);
    }
    mLines.push_back({first, int(mPoints.size()) - first, closed});
}

}
