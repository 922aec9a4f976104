#pragma once

#include "engine/core/Vector2.h"

#include <vector>

namespace Fluvo {

using Tessaro::Vector2;

struct PathSpot {
    int segment = -1;   // -1: the path has none
    Vector2 point;
    float t = 0;   // position on the segment, 0 to 1
};

// A line through the level to which an object is bound, or along which its motor drives it.
struct Path {
    std::vector<Vector2> points;
    bool isClosed = false;

    int segmentCount() const { return points.empty() ? 0 : int(points.size()) - (isClosed ? 0 : 1); }
    Vector2 start(int segment) const { return points[std::size_t(segment)]; }
    Vector2 end(int segment) const { return points[std::size_t(segment + 1) % points.size()]; }
    PathSpot nearest(Vector2 position) const;
};

}
