/*
 * Reads, rounds, measures and cuts lines, and widens them into bands. Lines are plain lists of
 * points, so the result of one function can be passed to the next, and finally to Band.
 */
#include "game/objects/Band.h"

#include "engine/core/Property.h"
#include "engine/core/StringHelper.h"

#include <algorithm>

namespace Fluvo {

Line readPath(const std::string& text) {
    Line path;
    for (const std::string& point : Tessaro::StringHelper::split(text, ','))
        path.push_back(Tessaro::Property(point).asVector2());
    return path;
}

Vector2 pointOnBezier(const Vector2* p, float t) {
    const float u = 1 - t;
    return p[0] * (u * u * u) + p[1] * (3 * u * u * t) + p[2] * (3 * u * t * t) + p[3] * (t * t * t);
}

Line smoothLine(const Line& points, int piecesPerCurve) {
    const int pieces = std::max(piecesPerCurve, 1);
    Line line;
    // Later curves skip their first point, which the curve before has already added. Seven points
    // make two curves, and with 4 pieces each the line gets 5 + 4 = 9 points. Points that don't
    // complete a curve are ignored.
    for (std::size_t first = 0; first + 3 < points.size(); first += 3)
        for (int i = line.empty() ? 0 : 1; i <= pieces; ++i)
            line.push_back(pointOnBezier(&points[first], float(i) / float(pieces)));
    return line;
}

float lengthOf(const Line& line) {
    float length = 0;
    for (std::size_t i = 1; i < line.size(); ++i)
        length += distance(line[i - 1], line[i]);
    return length;
}

Line beginningOf(const Line& line, float length) {
    Line beginning;
    for (std::size_t i = 0; i < line.size() && length > 0; ++i) {
        const Vector2 last = line[i == 0 ? 0 : i - 1];
        const float step = distance(last, line[i]);
        // With 4 units left and a step of 10, the line ends at 0.4 of the step. The remaining
        // length then turns negative, which ends the loop.
        beginning.push_back(step <= length ? line[i] : lerp(last, line[i], length / step));
        length -= step;
    }
    return beginning;
}

Band::Band(const Line& line, float width) {
    float along = 0;
    for (std::size_t i = 0; i < line.size(); ++i) {
        // The direction at a point runs from the point before to the one after, so both edges
        // share the bend. The ends use themselves as the absent neighbour.
        const Vector2 before = line[i == 0 ? 0 : i - 1], after = line[std::min(i + 1, line.size() - 1)];
        const Vector2 way = (after - before).normalized();
        const Vector2 aside = Vector2(-way.y, way.x) * (width / 2);
        along += distance(before, line[i]);
        mVertices.push_back({line[i] + aside, along, 0});
        mVertices.push_back({line[i] - aside, along, 1});
    }
}

Polygon Band::outline() const {
    Polygon outline;
    for (std::size_t i = 0; i < mVertices.size(); i += 2)
        outline.push_back(mVertices[i].position);
    // Right vertices have the odd indices, so this starts at the very last vertex.
    for (std::size_t i = mVertices.size(); i > 0; i -= 2)
        outline.push_back(mVertices[i - 1].position);
    return outline;
}

}
