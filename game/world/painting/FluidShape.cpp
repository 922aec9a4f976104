/*
 * Turns the particles of one fluid into triangle strips and finds rectangles that enclose them.
 * build() has to run first: besides the vertices and strengths it keeps a spine for each comet,
 * the box around head and tail without the radius. cover() works from the spines and tiles alone,
 * so it can be called again with another share, but each call overwrites the list that the
 * previous one returned.
 */
#include "game/world/painting/FluidShape.h"

#include "game/ground/FluidSimulation.h"

#include <algorithm>
#include <utility>

namespace Fluvo {
namespace {

// Fraction of the particle's size; with more, water would be visible through thin walls.
constexpr float kRadius = 0.6f;
constexpr float kTile = 1;
constexpr float kDiagonal = 0.70710677f;

// Points on a circle, in the order of a triangle strip.
constexpr Vector2 kCircle[] = {{0, 1}, {-kDiagonal, kDiagonal},  {kDiagonal, kDiagonal},  {-1, 0},
                               {1, 0}, {-kDiagonal, -kDiagonal}, {kDiagonal, -kDiagonal}, {0, -1}};

}

void FluidShape::build(const FluidSimulation& fluid, FluidType kind, const AABB& view, int trail,
                       const Strength& strength) {
    mComets.clear();
    mStrengths.clear();
    bool isUneven = false;
    mSpines.clear();
    // The extra tile holds the rest of a view that isn't a whole number of tiles: 20.4 units get
    // 21 columns. A view of exactly 20 gets 21 as well.
    const int columns = int(view.size().x / kTile) + 1, rows = int(view.size().y / kTile) + 1;
    mTiles = Grid(view.min, columns, rows, float(columns) * kTile, float(rows) * kTile);
    const auto add = [&](int particle) {
        if (fluid.fromCharacter(particle))
            return;
        const Vector2 head = fluid.position(particle), tail = fluid.trail(particle, trail);
        const float radius = fluid.size(particle) * kRadius;
        const Vector2 reach(radius, radius);
        AABB spine(head, head);
        spine.expandToInclude(tail);
        if (!AABB(spine.min - reach, spine.max + reach).intersects(view))
            return;
        const float temperature = fluid.temperature(particle);
        const Tessaro::Color own = temperature < 0   ? strength.cold
                                   : temperature > 0 ? strength.hot
                                                     : strength.normal;
        // The first comet with another strength fills in the normal one for all vertices so far.
        // From then on, resize() below gives new vertices their own, so both lists stay equally
        // long.
        if (own != strength.normal && !std::exchange(isUneven, true))
            mStrengths.assign(mComets.size(), strength.normal);
        _addComet(head, fluid.trail(particle, trail / 2), tail, radius);
        if (isUneven)
            mStrengths.resize(mComets.size(), own);
        mSpines.push_back({spine, radius});
    };
    mColdOnes.clear();
    fluid.forEach(kind, [&](int particle) {
        if (fluid.temperature(particle) < 0)
            mColdOnes.push_back(particle);
        else
            add(particle);
    });
    std::for_each(mColdOnes.begin(), mColdOnes.end(), add);
}

const std::vector<Vector2>& FluidShape::cover(float share) {
    mCover.clear();
    mTouched.assign(std::size_t(mTiles.count()), 0);
    for (const auto& [spine, radius] : mSpines) {
        const float reach = radius * share;
        const int first = mTiles.getCellAtPosition(spine.min - Vector2(reach, reach)).row;
        const int last = mTiles.getCellAtPosition(spine.max + Vector2(reach, reach)).row;
        for (int row = first; row <= last; ++row) {
            const float low = mTiles.origin().y + float(row) * kTile;
            // Distance from the row to the spine's box, 0 if they overlap. With a reach of 0.5 and
            // a row 0.3 away, `half` is sqrt(0.25 - 0.09) = 0.4, so the tiles follow the round
            // ends.
            const float away = std::max({low - spine.max.y, spine.min.y - low - kTile, 0.0f});
            const float half = std::sqrt(std::max(reach * reach - away * away, 0.0f));
            const int left = mTiles.getCellAtPosition({spine.min.x - half, low}).column;
            const int right = mTiles.getCellAtPosition({spine.max.x + half, low}).column;
            std::fill_n(mTouched.begin() + mTiles.indexOf({left, row}), right - left + 1, 1);
        }
    }
    for (int row = 0; row < mTiles.rows(); ++row)
        for (int column = 0; column < mTiles.columns(); ++column) {
            const int first = column;
            // Joins touched neighbours: with tiles 2 to 4 touched, `first` is 2 and `column` stops
            // at 5. The outer loop then skips tile 5, which is known to be untouched or past the
            // end.
            while (column < mTiles.columns() && mTouched[std::size_t(mTiles.indexOf({column, row}))])
                ++column;
            if (column == first)
                continue;
            const Vector2 low = mTiles.origin() + Vector2(float(first), float(row)) * kTile;
            const Vector2 high = mTiles.origin() + Vector2(float(column), float(row + 1)) * kTile;
            // The doubled corners make triangles without area between the rectangles, so that one
            // strip can hold them all.
            mCover.insert(mCover.end(), {low, low, {high.x, low.y}, {low.x, high.y}, high, high});
        }
    return mCover;
}

void FluidShape::_addComet(Vector2 head, Vector2 middle, Vector2 tail, float radius) {
    const Vector2 way = tail - head;
    // Grows with the way, up to the radius at three radii. With radius 0.5 and a way of 0.75 it is
    // 0.25, which leaves a radius of 0.375 in the middle and 0.325 at the tail.
    const float stretch = std::min(way.length() / (3 * radius), 1.0f) * radius;
    if (stretch < 0.05f * radius) {   // at rest: a square is enough, since its corners are transparent
        const auto corner = [&](float x, float y) {
            return Vertex{head + Vector2(x, y) * radius, {0.5f + 0.5f * x, 0.5f + 0.5f * y}};
        };
        mComets.insert(mComets.end(), {corner(-1, -1), corner(-1, -1), corner(1, -1), corner(-1, 1),
                                       corner(1, 1), corner(1, 1)});
        return;
    }
    const Vector2 along = way.lengthSquared() > 0 ? way.normalized() : Vector2(0, 1);
    const auto add = [&](Vector2 centre, float radius, int i) {
        const Vector2 side(along.y, -along.x);
        mComets.push_back({centre + (side * kCircle[i].x + along * kCircle[i].y) * radius,
                           Vector2(0.5f, 0.5f) + kCircle[i] * 0.5f});
    };
    // Circle point 0 lies farthest along the way, so it becomes the tip of the tail. Points 3 to 7
    // form the head's widest part and its front.
    add(tail, radius - 0.7f * stretch, 0);
    mComets.push_back(mComets.back());
    for (int i : {1, 2})
        add(middle, radius - 0.5f * stretch, i);
    for (int i : {3, 4, 5, 6, 7})
        add(head, radius, i);
    mComets.push_back(mComets.back());
}

}
