/*
 * Turns the grid of soil into triangle strips, one body and one set of lines for each of three
 * layers. For each layer, build() brings the outline up to date, fills the cells with merged
 * rectangles, and then adds corners and a softened edge. All pieces are joined by _add(). Vertices
 * of the body get their texture place and shade from _vertex(), which relies on the corner and
 * height of the grid that build() stores first.
 */
#include "game/ground/SoilShape.h"

#include "game/ground/Soil.h"

namespace Fluvo {
namespace {

constexpr float kLineWidth = 0.71f;   // with a soft rim: 8 pixels of 720
constexpr float kBand = 1;            // so far inside the line the pattern closes what the cells leave open

}

SoilShape::SoilShape(float patternWidth)
    : mPatternScale(1 / patternWidth),
      mLayers{{{kDirt, {184, 176, 228}, Outline(only(kDirt), kOpenGround, true), {}, {}},
               {kRock, {204, 180, 192}, Outline(only(kRock), kOpenGround | only(kDirt), true), {}, {}},
               {kDrillerRock,
                {204, 180, 192},
                Outline(only(kDrillerRock), kOpenGround | only(kDirt) | only(kRock), true),
                {},
                {}}}} {}

void SoilShape::build(const Soil& soil) {
    mTopLeft = soil.grid().origin();
    // The y of the grid's size is negative because rows run downwards. _vertex() divides by the
    // height and needs it positive.
    mHeight = -soil.grid().size().y;
    // The old outline is kept only if exactly one revision has passed, as from 4 to 5. After a
    // jump to 6, or if the same revision is built again, it is reset.
    const bool followed = soil.revision() == mRevision + 1;
    mRevision = soil.revision();
    for (Layer& layer : mLayers) {
        if (!followed)
            layer.outline.reset();
        layer.outline.walk(soil.grid(), soil.cells(), soil.changes());
        layer.body.clear();
        layer.lines.clear();
        _fillCells(soil, layer);
        _drawEdges(layer);
    }
}

// Rows of cells, joined with those below that reach as far.
void SoilShape::_fillCells(const Soil& soil, Layer& layer) {
    const Grid& grid = soil.grid();
    const Vector2 half = grid.absoluteCellSize() * 0.5f;
    struct Run {
        int first, last, top;
    };
    std::vector<Run> open, next;
    const auto close = [&](const Run& run, int bottom) {
        const Vector2 upperLeft = grid.getCellCenter({run.first, run.top}) + Vector2(-half.x, half.y);
        const Vector2 lowerRight = grid.getCellCenter({run.last, bottom}) + Vector2(half.x, -half.y);
        const Vertex quad[] = {_vertex(layer, upperLeft), _vertex(layer, {upperLeft.x, lowerRight.y}),
                               _vertex(layer, {lowerRight.x, upperLeft.y}), _vertex(layer, lowerRight)};
        _add(layer.body, quad);
    };
    // The pass beyond the last row finds no runs, and so closes the rectangles that reach the
    // bottom.
    for (int row = 0; row <= grid.rows(); ++row) {
        next.clear();
        auto above = open.begin();
        for (int column = 0; row < grid.rows() && column < grid.columns(); ++column) {
            if (soil.at({column, row}) != layer.material)
                continue;
            Run run = {column, column, row};
            while (run.last + 1 < grid.columns() && soil.at({run.last + 1, row}) == layer.material)
                ++run.last;
            column = run.last;
            // Both lists are sorted by column, so one pass pairs them. Both ends must match:
            // columns 2 to 5 in rows 0 and 1 share a rectangle, but columns 2 to 4 in row 2 close
            // it at row 1 and start another.
            for (; above != open.end() && above->first <= run.first; ++above)
                if (above->first == run.first && above->last == run.last)
                    run.top = above->top;
                else
                    close(*above, row - 1);
            next.push_back(run);
        }
        for (; above != open.end(); ++above)
            close(*above, row - 1);
        std::swap(open, next);
    }
}

void SoilShape::_drawEdges(Layer& layer) {
    for (const Outline::Triangle& corner : layer.outline.corners()) {
        const Vertex triangle[] = {_vertex(layer, corner[0]), _vertex(layer, corner[1]),
                                   _vertex(layer, corner[2])};
        _add(layer.body, triangle);
    }
    std::vector<Vertex> band, line;
    for (const Outline::Line& outline : layer.outline.lines()) {
        // An open line needs at least two points, a closed one three.
        if (outline.count < 2 + outline.closed)
            continue;
        mCorners.clear();
        for (const Outline::Point& point : layer.outline.pointsOf(outline))
            mCorners.push_back(point.position);
        mLine.soften(mCorners, outline.closed);
        band.clear();
        line.clear();
        for (std::size_t i = 0; i < mLine.points().size(); ++i) {
            const Vector2 point = mLine.points()[i], side = mLine.sides()[i];
            band.push_back(_vertex(layer, point));
            band.push_back(_vertex(layer, point - side * kBand));
            line.push_back({point + side * (kLineWidth / 2), {0, 0}, {}});
            line.push_back({point - side * (kLineWidth / 2), {0, 1}, {}});
        }
        _add(layer.body, band);
        _add(layer.lines, line);
    }
}

// Strips join by triangles without a surface.
void SoilShape::_add(std::vector<Vertex>& strip, std::span<const Vertex> piece) {
    // After A B, the piece C D gives A B B C C D, and the four triangles from ABB to CCD are flat.
    // The piece must not be empty here, because its front is read.
    if (!strip.empty()) {
        strip.push_back(strip.back());
        strip.push_back(piece.front());
    }
    strip.insert(strip.end(), piece.begin(), piece.end());
}

SoilShape::Vertex SoilShape::_vertex(const Layer& layer, Vector2 position) const {
    const Vector2 below = Vector2(position.x - mTopLeft.x, mTopLeft.y - position.y);
    const float depth = std::clamp(below.y / mHeight, 0.0f, 1.0f);
    // Fades from 255 at the top to the deepest value at the bottom: 184 at half depth gives 255 -
    // int(71 * 0.5) = 220. Clamping the depth keeps this within a byte for points beyond the grid.
    const auto shade = [&](int deepest) { return std::uint8_t(255 - int(float(255 - deepest) * depth)); };
    return {position,
            below * mPatternScale,
            {shade(layer.deepest.r), shade(layer.deepest.g), shade(layer.deepest.b)}};
}

}
