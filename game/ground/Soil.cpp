/*
 * Holds the cells of a level's soil and derives from them the walls and contacts that fluid meets.
 * Digging, deposits and rock conversion change cells through set(), which updates the material at
 * once and records the change in mChanges. refresh() then tidies the soil around those changes,
 * hands them to the outline, and rebuilds the walls from its lines. Between an edit and the next
 * refresh(), materials are therefore current, but the walls are still the old ones. The searches
 * by ray, ring or line read materials, while wallCellNear() reads contacts.
 */
#include "game/ground/Soil.h"

#include "game/ground/SoilImage.h"
#include "game/ground/SoilTidy.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {
namespace {

// The test for kEmpty has to come first, because kOpenGround contains it too. That leaves algae
// and coal as Porous.
Soil::Contact contactOf(Material material) {   // for a cell without a wall
    return material == kEmpty           ? Soil::Contact::Air
           : has(kOpenGround, material) ? Soil::Contact::Porous
                                        : Soil::Contact::Inside;
}

}

// The grid is centred on the world's origin, with row 0 at the top: 10 columns and 4 rows of size
// 0.8 start at (-4, 1.6) and have a height of -3.2.
Soil::Soil(const SoilImage& image, float cellSize)
    : mGrid(Vector2(float(-image.columns), float(image.rows)) * (cellSize * 0.5f), image.columns, image.rows,
            cellSize * float(image.columns), -cellSize * float(image.rows)),
      mMaterials(image.cells), mOutline(kWallGround, kOpenGround) {
    const std::size_t count = std::size_t(mGrid.count());
    // An image with too few cells is filled up with empty ones. All four arrays need their full
    // size before the tidying below, because set() writes to them by cell index.
    mMaterials.resize(count, kEmpty);
    mHeat.resize(count);
    mContacts.resize(count);
    mWallOf.resize(count);
    tidySoil(*this, {0, 0}, {mGrid.columns() - 1, mGrid.rows() - 1}, true);
    _tidy();
    // The outline's first walk looks at every cell, so it doesn't need these changes.
    mChanges.clear();
    _buildWalls();
}

bool Soil::raycast(Vector2 from, Vector2 to, MaterialSet ignored, float minimum, SoilHit& hit) const {
    const GridCell a = mGrid.getCellAtPosition(from), b = mGrid.getCellAtPosition(to);
    const int dx = b.column - a.column, dy = b.row - a.row;
    // One step for each cell along the longer axis. From (0, 0) to (4, 2), this visits (0, 0), (1,
    // 0), (2, 1) and (3, 1). The last cell isn't tested, and there is no hit if both ends are in
    // the same cell.
    const int steps = std::max(std::abs(dx), std::abs(dy));
    const float reach = distance(from, to) + 0.01f;
    for (int i = 0; i < steps; ++i) {
        const GridCell cell = {a.column + dx * i / steps, a.row + dy * i / steps};
        const Material material = at(cell);
        if (material == kEmpty || has(ignored, material))
            continue;
        const Vector2 centre = mGrid.getCellCenter(cell);
        const float away = distance(from, centre);
        // Distances are measured to the centre of the cell. A cell nearer than `minimum` doesn't
        // end the search; the ray goes on behind it.
        if (away < reach && away >= minimum) {
            hit = {cell, material, centre, away};
            return true;
        }
    }
    return false;
}

void Soil::set(GridCell cell, Material material) {
    // The cell must be inside the grid, as indexOf() doesn't check it.
    const std::size_t i = std::size_t(mGrid.indexOf(cell));
    if (mMaterials[i] == material)
        return;
    mChanges.push_back({cell, mMaterials[i], material});
    mMaterials[i] = material;
    mHeat[i] = 0;
    // Soil that is new in open air doesn't stop fluid before the next refresh, which builds its walls.
    if (has(kOpenGround, material) || mContacts[i] == Contact::Porous)
        mContacts[i] = contactOf(material);
}

DigResult Soil::digSegment(Vector2 from, Vector2 to, MaterialSet allowed, float radius, Kept kept) {
    const Vector2 size = mGrid.absoluteCellSize();
    const int everything = mGrid.columns() + mGrid.rows();
    radius = std::max(radius, 0.0f);   // level files may contain any value
    // The limit keeps the conversion to int in range for a huge radius, and still covers the whole
    // grid. A radius of 1 with cells of 0.8 gives a reach of 2 cells.
    const int reach = int(std::min(std::ceil(radius / std::max(size.x, size.y)), float(everything)));
    const GridCell a = mGrid.getCellAtPosition(from), b = mGrid.getCellAtPosition(to);
    const GridCell first = {std::max(std::min(a.column, b.column) - reach, kept.columns),
                            std::max(std::min(a.row, b.row) - reach, kept.rows)};
    // `kept` protects columns at both sides, but rows only at the top.
    const GridCell last = {std::min(std::max(a.column, b.column) + reach, mGrid.columns() - 1 - kept.columns),
                           std::min(std::max(a.row, b.row) + reach, mGrid.rows() - 1)};
    const float length = distance(from, to);
    const Vector2 direction = (to - from).normalized();

    DigResult result;
    result.area.expandToInclude(mGrid.getCellCenter(first));
    result.area.expandToInclude(mGrid.getCellCenter(last));
    // An index rather than a pointer, since set() may reallocate mChanges while cells are being
    // cut.
    const std::size_t before = mChanges.size();
    for (int column = first.column; column <= last.column; ++column)
        for (int row = first.row; row <= last.row; ++row) {
            const Vector2 centre = mGrid.getCellCenter({column, row});
            // Clamping to the segment gives the dug area round ends. With a radius of 0, nothing
            // is dug.
            const float along = std::clamp(dot(direction, centre - from), 0.0f, length);
            const Material material = at({column, row});
            if (material == kEmpty || !has(allowed, material) ||
                (centre - (from + direction * along)).lengthSquared() >= radius * radius)
                continue;
            result.materials |= only(material);
            set({column, row}, kEmpty);
        }
    // This is a view into mChanges, so read it before the next edit or refresh().
    result.cut = std::span(mChanges).subspan(before);
    return result;
}

void Soil::depositAround(GridCell cell, Material material) {
    const auto isSolid = [&](int dx, int dy) { return at({cell.column + dx, cell.row + dy}) != kEmpty; };
    const auto fill = [&](int dx, int dy) {
        if (mGrid.contains({cell.column + dx, cell.row + dy}) && !isSolid(dx, dy))
            set({cell.column + dx, cell.row + dy}, material);
    };
    for (int dy = -1; dy <= 1; ++dy)
        for (int dx = -1; dx <= 1; ++dx)
            fill(dx, dy);
    // Also fills cells of the next ring that have something solid directly behind them.
    for (int dy = -2; dy <= 2; ++dy)
        for (int dx = -2; dx <= 2; ++dx) {
            const int ax = std::abs(dx), ay = std::abs(dy);
            if (std::max(ax, ay) != 2)
                continue;
            // Looks one cell further out: for (2, 1), the cell behind is (3, 1). A corner such as
            // (2, 2) instead asks whether (3, 2) or (2, 3) is solid. These cells are three away
            // from the centre and never filled here, so the order of filling doesn't matter.
            const int x = ax == 2 ? dx / 2 * 3 : dx, y = ay == 2 ? dy / 2 * 3 : dy;
            if (!mGrid.contains({cell.column + x, cell.row + y}))
                continue;
            const bool backed = ax == 2 && ay == 2 ? isSolid(x, dy) || isSolid(dx, y) : isSolid(x, y);
            if (backed)
                fill(dx, dy);
        }
}

void Soil::convertFarRock(Vector2 centre, float reach) {
    for (int i = 0; i < mGrid.count(); ++i) {
        const GridCell cell = mGrid.cellOf(i);
        if (at(cell) == kRock && distance(mGrid.getCellCenter(cell), centre) >= reach)
            set(cell, kDrillerRock);
    }
}

GridCell Soil::findNearest(GridCell start, int radius, Material material) const {
    const auto matches = [&](int dx, int dy) {
        const GridCell cell = {start.column + dx, start.row + dy};
        return mGrid.contains(cell) && at(cell) == material;
    };
    // Searches square rings from the inside out, so a diagonal neighbour counts as near as a
    // direct one. `radius` itself is excluded: 3 searches rings 1 and 2, and no search goes beyond
    // ring 7. The start cell isn't tested, but is returned if nothing matches.
    for (int ring = 1; ring < std::min(radius, 8); ++ring)
        for (int dy = -ring; dy <= ring; ++dy) {
            const bool wholeRow = std::abs(dy) == ring;
            for (int dx = wholeRow ? 0 : ring; dx <= ring; ++dx)
                for (int side : {dx, -dx})
                    if (matches(side, dy))
                        return {start.column + side, start.row + dy};
        }
    return start;
}

GridCell Soil::findAlongLine(GridCell from, GridCell to, Material material) const {
    const Vector2 way(float(to.column - from.column), float(to.row - from.row));
    const float length = way.length();
    if (length > 0)
        for (int s = 0; s <= std::min(int(length), 10); ++s) {
            const Vector2 step = way * (float(s) / length);
            const GridCell cell = {int(std::floor(float(from.column) + step.x + 0.5f)),
                                   int(std::floor(float(from.row) + step.y + 0.5f))};
            if (at(cell) == material)
                return cell;
        }
    return from;
}

int Soil::wallCellNear(GridCell inside) const {
    // The order sets the preference: the row above, then the sides, then the row below.
    for (const GridCell side : {GridCell{0, -1}, {1, -1}, {-1, -1}, {1, 0}, {-1, 0}, {0, 1}, {1, 1}, {-1, 1}})
        if (const GridCell cell = {inside.column + side.column, inside.row + side.row};
            mGrid.contains(cell) && contactAt(cell) == Contact::Wall)
            return mGrid.indexOf(cell);
    return -1;
}

bool Soil::refresh() {
    if (mChanges.empty())
        return false;
    // Tidying may append to mChanges, so it must finish before the swap. The outline needs the
    // complete list, or its stored edges would no longer fit the materials.
    _tidy();
    mSettled.clear();
    std::swap(mChanges, mSettled);
    ++mRevision;
    _buildWalls();
    return true;
}

// Repeats until no more cells change. Each round checks the cells around those that the previous round
// changed.
void Soil::_tidy() {
    constexpr int reach = 3;
    // Broken rock crumbles, but digging in the dirt beside a thin wall of rock doesn't open it.
    const bool rockCrumbles = std::any_of(mChanges.begin(), mChanges.end(), [](const CellChange& change) {
        return has(kRocks, change.from) || has(kRocks, change.to);
    });
    for (std::size_t seen = 0; seen < mChanges.size();) {
        GridCell first = mChanges[seen].cell, last = first;
        // Takes in everything recorded so far, so only what tidySoil() adds can start another
        // round. All these cells share one box: changes in columns 4 and 20 make it check columns
        // 1 to 23.
        for (; seen < mChanges.size(); ++seen) {
            const GridCell cell = mChanges[seen].cell;
            first = {std::min(first.column, cell.column), std::min(first.row, cell.row)};
            last = {std::max(last.column, cell.column), std::max(last.row, cell.row)};
        }
        tidySoil(*this, {std::max(first.column - reach, 0), std::max(first.row - reach, 0)},
                 {std::min(last.column + reach, mGrid.columns() - 1),
                  std::min(last.row + reach, mGrid.rows() - 1)},
                 rockCrumbles);
    }
}

void Soil::_buildWalls() {
    // Clears the old Wall contacts before mWalls is emptied. Otherwise _addWall() would look up
    // walls by outdated indices.
    for (std::size_t i = 0; i < mMaterials.size(); ++i)
        mContacts[i] = contactOf(mMaterials[i]);
    mOutline.walk(mGrid, mMaterials, mSettled);
    mWalls.clear();
    for (const Outline::Line& line : mOutline.lines()) {
        const std::span<const Outline::Point> points = mOutline.pointsOf(line);
        for (std::size_t i = 1; i < points.size(); ++i)
            _addWall(points[i - 1], points[i]);
        // With only two points, the closing wall would run back along the first one.
        if (line.closed && points.size() > 2)
            _addWall(points.back(), points.front());
    }
}

// If two walls pass through a cell, the cell keeps the wall whose middle is nearer.
void Soil::_addWall(const Outline::Point& from, const Outline::Point& to) {
    const Vector2 way = to.position - from.position;
    const Wall wall = {from.position, way.normalized(), way.length()};
    const auto offCentre = [&](const Wall& wall, GridCell cell) {
        const float along = dot(wall.direction, mGrid.getCellCenter(cell) - wall.start);
        // 0 at the middle of the wall and 0.5 at its ends or beyond. A cell 1 along a wall of
        // length 4 gets 0.25.
        return std::abs(0.5f - std::clamp(along / wall.length, 0.0f, 1.0f));
    };
    mWalls.push_back(wall);
    const auto [left, right] = std::minmax(from.cell.column, to.cell.column);
    const auto [top, bottom] = std::minmax(from.cell.row, to.cell.row);
    // The wall claims the whole rectangle between the cells of its two points, so a slanted wall
    // also marks cells beside it, even open ones. On a tie, the earlier wall keeps the cell.
    for (int column = std::max(left, 0); column <= std::min(right, mGrid.columns() - 1); ++column)
        for (int row = std::max(top, 0); row <= std::min(bottom, mGrid.rows() - 1); ++row) {
            const std::size_t i = std::size_t(mGrid.indexOf({column, row}));
            if (mContacts[i] == Contact::Wall &&
                offCentre(wall, {column, row}) >= offCentre(mWalls[mWallOf[i]], {column, row}))
                continue;
            mContacts[i] = Contact::Wall;
            mWallOf[i] = std::uint32_t(mWalls.size() - 1);
        }
}

}
