/*
 * Samples a chain of cubic Bezier curves and widens the line into a strip of vertex pairs, left
 * then right, from which the outline is read back.
 */
#include "game/objects/Ribbon.h"

#include <algorithm>

namespace Fluvo {

Vector2 pointOnBezier(const Vector2* p, float t) {
    const float u = 1 - t;
    return p[0] * (u * u * u) + p[1] * (3 * u * u * t) + p[2] * (3 * u * t * t) + p[3] * (t * t * t);
}

Ribbon::Ribbon(const std::vector<Vector2>& points, float width, int piecesPerCurve) {
    const int pieces = std::max(piecesPerCurve, 2);
    std::vector<Vector2> line;
    // Neighbouring curves share an end point, so 7 points make two curves, and the shared point is
    // added once. Points left over are ignored.
    for (std::size_t first = 0; first + 3 < points.size(); first += 3)
        for (int i = line.empty() ? 0 : 1; i <= pieces; ++i)
            line.push_back(pointOnBezier(&points[first], float(i) / float(pieces)));

    float along = 0;
    for (std::size_t i = 0; i < line.size(); ++i) {
        const Vector2 before = line[i == 0 ? 0 : i - 1], after = line[std::min(i + 1, line.size() - 1)];
        const Vector2 way = (after - before).normalized();
        const Vector2 aside = Vector2(-way.y, way.x) * (width / 2);
        // The texture runs along the strip by length, not by sample, so uneven samples don't
        // stretch it.
        along += distance(before, line[i]);
        mVertices.push_back({line[i] + aside, along, 0});
        mVertices.push_back({line[i] - aside, along, 1});
    }
}

Polygon Ribbon::outline() const {
    Polygon outline;
    for (std::size_t i = 0; i < mVertices.size(); i += 2)
        outline.push_back(mVertices[i].position);
    // Returns along the right side, at the odd indices, which makes the outline clockwise.
    for (std::size_t i = mVertices.size(); i > 0; i -= 2)
        outline.push_back(mVertices[i - 1].position);
    return outline;
}

}
