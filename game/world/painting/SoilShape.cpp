#include "game/world/painting/SoilShape.h"

#include "game/ground/Soil.h"
#include "game/world/painting/GroundEdge.h"

#include <optional>

namespace Fluvo {
namespace {

constexpr float kBand = 1;   // units; a strip of pattern inside each line fills the gaps to the cells

// Returns a further point for a line that ends at a side or at the top of the level, so that it continues out
// of sight. `above`: how far it goes on above the level.
std::optional<Vector2> nextOutside(Vector2 end, const Grid& grid, float above) {
    const float cell = grid.absoluteCellSize().x, left = grid.origin().x, right = left + grid.size().x;
    if (end.x - left < 1.5f * cell)
        return Vector2(left - cell, end.y);
    if (right - end.x < 1.5f * cell)
        return Vector2(right + cell, end.y);
    const float top = grid.origin().y;   // below an overhang, lines end one cell lower
    return top - end.y < 1.5f * cell ? std::optional(Vector2(end.x, top + above)) : std::nullopt;
}

}

SoilShape::SoilShape(const Style& style)
    : mPatternScale(1 / style.patternWidth), mLineWidth(style.lineWidth),
      mLayers{{{kDirt, style.deepestDirt, Outline(only(kDirt), kOpenGround, true), {}, {}, {}},
               {kRock, {}, Outline(only(kRock), kOpenGround | only(kDirt), true), {}, {}, {}},
               {kDrillerRock,
                {},
                Outline(only(kDrillerRock), kOpenGround | only(kDirt) | only(kRock), true),
                {},
                {},
                {}}}} {}

void SoilShape::build(const Soil& soil) {
    mTopLeft = soil.grid().origin();
    mHeight = -soil.grid().size().y;
    const bool followed = soil.revision() == mRevision + 1;
    mRevision = soil.revision();
    for (Layer& layer : mLayers) {
        if (!followed)
            layer.outline.reset();
        layer.outline.walk(soil.grid(), soil.cells(), soil.changes());
        layer.body.clear();
        layer.lines.clear();
        layer.caps.clear();
        _fillCells(soil, layer);
        _drawEdges(soil, layer);
    }
}

// Fills blocks of cells first, then the cells around them. This avoids many thin rows, which take long to
// draw.
void SoilShape::_fillCells(const Soil& soil, Layer& layer) {
    constexpr int kBlock = 4;
    const Grid& grid = soil.grid();
    const int columns = grid.columns() / kBlock, rows = grid.rows() / kBlock;
    mBlocks.assign(std::size_t(columns * rows), 1);
    for (int row = 0; row < rows * kBlock; ++row)
        for (int column = 0; column < columns * kBlock; ++column)
            if (soil.at({column, row}) != layer.material)
                mBlocks[std::size_t(row / kBlock * columns + column / kBlock)] = 0;
    const auto isInBlock = [&](int column, int row) {
        const int x = column / kBlock, y = row / kBlock;
        return x < columns && y < rows && mBlocks[std::size_t(y * columns + x)];
    };
    // A single cell of dirt beside open ground isn't drawn, because the line around it would hide it.
    const auto isCrumb = [&](int column, int row) {
        if (layer.material != kDirt)
            return false;
        bool isOpen = false;
        for (const GridCell cell : {GridCell{column - 1, row}, GridCell{column + 1, row},
                                    GridCell{column, row - 1}, GridCell{column, row + 1}}) {
            if (!grid.contains(cell) || soil.at(cell) == kDirt)
                return false;
            isOpen |= has(kOpenGround, soil.at(cell));
        }
        return isOpen;
    };
    _fillRows(layer, grid, kBlock, [&](int x, int y) { return mBlocks[std::size_t(y * columns + x)] != 0; });
    _fillRows(layer, grid, 1, [&](int column, int row) {
        return soil.at({column, row}) == layer.material && !isInBlock(column, row) && !isCrumb(column, row);
    });
}

// Adds rows of blocks. Rows with the same ends are joined.
template <class F> void SoilShape::_fillRows(Layer& layer, const Grid& grid, int block, F&& isFilled) {
    const int columns = grid.columns() / block, rows = grid.rows() / block;
    mRuns.clear();
    // Computes shared corners in exactly the same way, or there would be cracks.
    const auto corner = [&](int column, int row) {
        return _vertex(layer,
                       grid.origin() + grid.cellSize() * Vector2(float(column * block), float(row * block)));
    };
    const auto close = [&](const Run& run, int bottom) {
        const Vertex quad[] = {corner(run.first, run.top), corner(run.first, bottom),
                               corner(run.last + 1, run.top), corner(run.last + 1, bottom)};
        _add(layer.body, quad);
    };
    for (int row = 0; row <= rows; ++row) {
        mRunsBelow.clear();
        auto above = mRuns.begin();
        for (int column = 0; row < rows && column < columns; ++column) {
            if (!isFilled(column, row))
                continue;
            Run run = {column, column, row};
            while (run.last + 1 < columns && isFilled(run.last + 1, row))
                ++run.last;
            column = run.last;
            for (; above != mRuns.end() && above->first <= run.first; ++above)
                if (above->first == run.first && above->last == run.last)
                    run.top = above->top;
                else
                    close(*above, row);
            mRunsBelow.push_back(run);
        }
        for (; above != mRuns.end(); ++above)
            close(*above, row);
        std::swap(mRuns, mRunsBelow);
    }
}

void SoilShape::_drawEdges(const Soil& soil, Layer& layer) {
    for (const Outline::Triangle& corner : layer.outline.corners()) {
        const Vertex triangle[] = {_vertex(layer, corner[0]), _vertex(layer, corner[1]),
                                   _vertex(layer, corner[2])};
        _add(layer.body, triangle);
    }
    for (const Outline::Line& outline : layer.outline.lines()) {
        if (outline.count < 2 + outline.closed)
            continue;
        mCorners.clear();
        for (const Outline::Point& point : layer.outline.pointsOf(outline))
            mCorners.push_back(point.position);
        const float cell = soil.grid().absoluteCellSize().x;
        const float above = cell + (layer.material == kDirt ? GroundEdge::kJoint : 0);
        if (!outline.closed) {
            if (const auto start = nextOutside(mCorners.front(), soil.grid(), above))
                mCorners.insert(mCorners.begin(), *start);
            if (const auto end = nextOutside(mCorners.back(), soil.grid(), above))
                mCorners.push_back(*end);
        }
        _closeNotches(cell);
        mLine.soften(mCorners, outline.closed);
        mBand.clear();
        mStroke.clear();
        const auto below = [&](Vector2 point) { return Vector2(point.x, std::min(point.y, mTopLeft.y)); };
        for (std::size_t i = 0; i < mLine.points().size(); ++i) {
            const Vector2 point = mLine.points()[i], side = mLine.sides()[i];
            mBand.push_back(_vertex(layer, below(point)));
            mBand.push_back(_vertex(layer, below(point - side * kBand)));
            mStroke.push_back({point + side * (mLineWidth / 2), {0, 0}, {}});
            mStroke.push_back({point - side * (mLineWidth / 2), {0, 1}, {}});
        }
        _add(layer.body, mBand);
        _add(layer.lines, mStroke);
        if (layer.material == kRock)
            _addCaps(soil, layer);
    }
}

// Removes notches that are one cell wide. The lines on both sides would fill them, which would look like
// barbs.
void SoilShape::_closeNotches(float cell) {
    constexpr std::size_t kCorners = 3;   // from one side of a notch to the other
    for (std::size_t i = 0; i + kCorners < mCorners.size(); ++i) {
        const Vector2* corner = &mCorners[i];
        const Vector2 across = corner[3] - corner[0];
        const float way =
            distance(corner[0], corner[1]) + distance(corner[1], corner[2]) + distance(corner[2], corner[3]);
        // Negative where soil sticks out.
        const float area =
            cross(corner[1] - corner[0], corner[2] - corner[0]) + cross(corner[2] - corner[0], across);
        if (across.length() < 1.2f * cell && way > 2.5f * cell && area > -0.5f * cell * cell)
            mCorners.erase(mCorners.begin() + long(i) + 1, mCorners.begin() + long(i + kCorners));
    }
}

// Adds caps where the line is on top of rock for long enough. They get thinner at both ends, and fade out
// there.
void SoilShape::_addCaps(const Soil& soil, Layer& layer) {
    constexpr float kPeriod = 7.2f, kOver = 0.6f,
                    kDepth = 2.3f;   // units: length of the picture, and its parts above and below the line
    constexpr float kFlat = 0.5f, kShortest = 5, kEnd = 5, kFade = 1;
    constexpr float kStep = 1;   // largest distance between two points
    const auto points = mLine.points(), sides = mLine.sides();
    const auto isTop = [&](std::size_t i) {
        return sides[i].y > kFlat && soil.materialAt(points[i] + sides[i]) == kDirt;
    };
    for (std::size_t first = 0, end; first < points.size(); first = end + 1) {
        float length = 0;
        for (end = first; end < points.size() && isTop(end); ++end)
            length += end > first ? distance(points[end - 1], points[end]) : 0;
        if (length < kShortest)
            continue;
        mCap.clear();
        const auto add = [&](Vector2 point, Vector2 side, float way) {
            const float toEnd = std::min(way, length - way), share = std::min(toEnd / kEnd, 1.0f);
            const float thick = share * (2 - share);
            const auto shown = std::uint8_t(255 * std::clamp(toEnd / kFade, 0.0f, 1.0f));
            const Tessaro::Color color = {shown, shown, shown, shown};
            mCap.push_back({point + side * (kOver * thick), {way / kPeriod, 0}, color});
            mCap.push_back({point - side * (kDepth * thick), {way / kPeriod, 1}, color});
        };
        add(points[first], sides[first], 0);
        float way = 0;
        for (std::size_t i = first + 1; i < end; ++i) {
            const float part = distance(points[i - 1], points[i]);
            const int steps = std::max(int(std::ceil(part / kStep)), 1);
            for (int step = 1; step <= steps; ++step) {
                const float share = float(step) / float(steps);
                add(lerp(points[i - 1], points[i], share), lerp(sides[i - 1], sides[i], share),
                    way + part * share);
            }
            way += part;
        }
        _add(layer.caps, mCap);
    }
}

// Strips are joined by triangles without an area.
void SoilShape::_add(std::vector<Vertex>& strip, std::span<const Vertex> piece) {
    if (!strip.empty()) {
        strip.push_back(strip.back());
        strip.push_back(piece.front());
    }
    strip.insert(strip.end(), piece.begin(), piece.end());
}

SoilShape::Vertex SoilShape::_vertex(const Layer& layer, Vector2 position) const {
    const Vector2 below = Vector2(position.x - mTopLeft.x, mTopLeft.y - position.y);
    const float depth = std::clamp(below.y / mHeight, 0.0f, 1.0f);
    return {position, below * mPatternScale, shadeAt(depth, layer.deepest)};
}

Tessaro::Color SoilShape::shadeAt(float depth, Tessaro::Color deepest) {
    const auto shade = [&](int value) { return std::uint8_t(255 - int(float(255 - value) * depth)); };
    return {shade(deepest.r), shade(deepest.g), shade(deepest.b)};
}

}
