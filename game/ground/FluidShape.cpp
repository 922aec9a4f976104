/*
 * Turns the visible particles of one fluid kind into two triangle strips. mComets gets a drop
 * shape for each particle, stretched along its recent path, and mCover gets rectangles over the
 * tiles that those shapes may touch. build() clears both and fills them in one pass over the
 * particles and one over the tiles, with mTouched linking the two passes. Particles from a
 * character are left out of both strips.
 */
#include "game/ground/FluidShape.h"

#include "game/ground/FluidSimulation.h"

namespace Fluvo {
namespace {

constexpr float kRadius = 0.6f;   // of the particle's size; with more, water shows through thin walls
constexpr float kTile = 2;
constexpr float kDiagonal = 0.70710677f;

// Around a circle, from one side to the other as a strip wants them.
constexpr Vector2 kCircle[] = {{0, 1}, {-kDiagonal, kDiagonal},  {kDiagonal, kDiagonal},  {-1, 0},
                               {1, 0}, {-kDiagonal, -kDiagonal}, {kDiagonal, -kDiagonal}, {0, -1}};

}

void FluidShape::build(const FluidSimulation& fluid, FluidType kind, const AABB& view) {
    mComets.clear();
    mCover.clear();
    // One tile more than fits is taken in each direction, so the grid reaches past the far edges:
    // a view 9 wide gets int(4.5) + 1 = 5 tiles, or 10 units.
    const Grid tiles(view.min, int(view.size().x / kTile) + 1, int(view.size().y / kTile) + 1,
                     float(int(view.size().x / kTile) + 1) * kTile,
                     float(int(view.size().y / kTile) + 1) * kTile);
    mTouched.assign(std::size_t(tiles.count()), 0);
    fluid.forEach(kind, [&](int particle) {
        if (fluid.fromCharacter(particle))
            return;
        // The tail is the oldest recorded position, 7 frames back, and the middle passed on below
        // is 3 frames back.
        const Vector2 head = fluid.position(particle),
                      tail = fluid.trail(particle, FluidSimulation::kTrail - 1);
        const float radius = fluid.size(particle) * kRadius;
        const Vector2 reach(radius, radius);
        // The box holds both the head and the tail with their radius, so a fast particle is kept
        // while either end reaches into the view.
        AABB box(head - reach, head + reach);
        box.expandToInclude(AABB(tail - reach, tail + reach));
        if (!box.intersects(view))
            return;
        _addComet(head, fluid.trail(particle, FluidSimulation::kTrail / 2 - 1), tail, radius);
        const GridCell first = tiles.getCellAtPosition(box.min), last = tiles.getCellAtPosition(box.max);
        for (int row = first.row; row <= last.row; ++row)
            for (int column = first.column; column <= last.column; ++column)
                mTouched[std::size_t(tiles.indexOf({column, row}))] = 1;
    });
    for (int row = 0; row < tiles.rows(); ++row)
        for (int column = 0; column < tiles.columns(); ++column) {
            // Neighbouring touched tiles in a row become one rectangle. If columns 2 to 4 are
            // touched, `column` stops at 5 and the rectangle spans 4 to 10 units from the view's
            // left edge.
            const int first = column;
            while (column < tiles.columns() && mTouched[std::size_t(tiles.indexOf({column, row}))])
                ++column;
            if (column == first)
                continue;
            const Vector2 low = view.min + Vector2(float(first), float(row)) * kTile;
            const Vector2 high = view.min + Vector2(float(column), float(row + 1)) * kTile;
            // The doubled first and last corners make triangles without area, which join the
            // rectangles into one strip. Six vertices, an even number, keep the winding the same
            // for the next one.
            mCover.insert(mCover.end(), {low, low, {high.x, low.y}, {low.x, high.y}, high, high});
        }
}

void FluidShape::_addComet(Vector2 head, Vector2 middle, Vector2 tail, float radius) {
    const Vector2 way = tail - head;
    // Grows with the path's length up to one radius, reached at three radii. With a radius of 0.6,
    // a path of 0.9 gives 0.3.
    const float stretch = std::min(way.length() / (3 * radius), 1.0f) * radius;
    if (stretch < 0.05f * radius) {   // it rests: a square does, whose corners are clear
        const auto corner = [&](float x, float y) {
            return Vertex{head + Vector2(x, y) * radius, {0.5f + 0.5f * x, 0.5f + 0.5f * y}};
        };
        mComets.insert(mComets.end(), {corner(-1, -1), corner(-1, -1), corner(1, -1), corner(-1, 1),
                                       corner(1, 1), corner(1, 1)});
        return;
    }
    // Points from the head back to the tail, so kCircle's first point ends up at the far end of
    // the tail.
    const Vector2 along = way.lengthSquared() > 0 ? way.normalized() : Vector2(0, 1);
    const auto add = [&](Vector2 centre, float radius, int i) {
        const Vector2 side(along.y, -along.x);
        mComets.push_back({centre + (side * kCircle[i].x + along * kCircle[i].y) * radius,
                           Vector2(0.5f, 0.5f) + kCircle[i] * 0.5f});
    };
    // The shape tapers towards the tail: at full stretch a radius of 0.6 is 0.6 at the head, 0.3
    // in the middle and 0.18 here.
    add(tail, radius - 0.7f * stretch, 0);
    mComets.push_back(mComets.back());
    for (int i : {1, 2})
        add(middle, radius - 0.5f * stretch, i);
    // The remaining five points form the sides and the front of the head. The two doubled ends
    // bring the total to ten vertices, again an even number.
    for (int i : {3, 4, 5, 6, 7})
        add(head, radius, i);
    mComets.push_back(mComets.back());
}

}
