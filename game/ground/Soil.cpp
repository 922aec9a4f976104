#include "game/ground/Soil.h"

#include "engine/core/Assert.h"
#include "game/ground/SoilImage.h"

#include <cmath>

namespace Fluvo {

Soil::Soil(const SoilImage& image, float cellSize)
    : mGrid(Vector2(float(-image.columns), float(image.rows)) * (cellSize * 0.5f), image.columns, image.rows,
            cellSize * float(image.columns), -cellSize * float(image.rows)),
      mMaterials(image.cells) {
    mMaterials.resize(std::size_t(mGrid.count()), kEmpty);
    mHeat.resize(mMaterials.size());
    mContacts.resize(mMaterials.size());
    mWalls.resize(mMaterials.size());
    mWallNear.resize(mMaterials.size(), -1);
    refresh();
}

bool Soil::raycast(Vector2 from, Vector2 to, MaterialSet ignored, float minimum, SoilHit& hit) const {
    const GridCell a = mGrid.getCellAtPosition(from), b = mGrid.getCellAtPosition(to);
    const int dx = b.column - a.column, dy = b.row - a.row;
    const int steps = std::max(std::abs(dx), std::abs(dy));
    const float reach = distance(from, to) + 0.01f;
    for (int i = 0; i < steps; ++i) {
        const GridCell cell = {a.column + dx * i / steps, a.row + dy * i / steps};
        const Material material = at(cell);
        if (material == kEmpty || has(ignored, material))
            continue;
        const Vector2 centre = mGrid.getCellCenter(cell);
        const float away = distance(from, centre);
        if (away < reach && away >= minimum) {
            hit = {cell, material, centre, away};
            return true;
        }
    }
    return false;
}

void Soil::set(GridCell cell, Material material) {
    Material& now = mMaterials[std::size_t(mGrid.indexOf(cell))];
    if (now == material)
        return;
    mChanges.push_back({cell, now, material});
    now = material;
    mHeat[std::size_t(mGrid.indexOf(cell))] = 0;
    if (material == kEmpty)
        mContacts[std::size_t(mGrid.indexOf(cell))] = Contact::Open;
}

DigResult Soil::digSegment(Vector2 from, Vector2 to, MaterialSet allowed, float radius) {
    const Vector2 size = mGrid.absoluteCellSize();
    const int reach = int(std::ceil(radius / std::max(size.x, size.y)));
    const GridCell a = mGrid.getCellAtPosition(from), b = mGrid.getCellAtPosition(to);
    const GridCell first = {std::max(std::min(a.column, b.column) - reach, 0),
                            std::max(std::min(a.row, b.row) - reach, 0)};
    const GridCell last = {std::min(std::max(a.column, b.column) + reach, mGrid.columns() - 1),
                           std::min(std::max(a.row, b.row) + reach, mGrid.rows() - 1)};
    const float length = distance(from, to);
    const Vector2 direction = (to - from).normalized();

    DigResult result;
    result.area.expandToInclude(mGrid.getCellCenter(first));
    result.area.expandToInclude(mGrid.getCellCenter(last));
    const std::size_t before = mChanges.size();
    for (int column = first.column; column <= last.column; ++column)
        for (int row = first.row; row <= last.row; ++row) {
            const Vector2 centre = mGrid.getCellCenter({column, row});
            const float along = std::clamp(dot(direction, centre - from), 0.0f, length);
            const Material material = at({column, row});
            if (material == kEmpty || !has(allowed, material) ||
                (centre - (from + direction * along)).lengthSquared() >= radius * radius)
                continue;
            result.materials |= only(material);
            set({column, row}, kEmpty);
        }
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
    // The ring around it joins in where something solid stands right behind.
    for (int dy = -2; dy <= 2; ++dy)
        for (int dx = -2; dx <= 2; ++dx) {
            const int ax = std::abs(dx), ay = std::abs(dy);
            if (std::max(ax, ay) != 2)
                continue;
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

const Wall& Soil::wallAt(GridCell cell) const { return mWalls[std::size_t(mGrid.indexOf(cell))]; }

int Soil::wallCellNear(GridCell inside) const { return mWallNear[std::size_t(mGrid.indexOf(inside))]; }

bool Soil::refresh() {
    mSettled.clear();
    std::swap(mChanges, mSettled);
    mRevision += !mSettled.empty();
    return !mSettled.empty();
}

}
