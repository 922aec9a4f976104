#pragma once

#include "engine/core/Vector2.h"

#include <vector>

namespace Fluvo {

using Tessaro::Vector2;

// A list of corners; the last one is joined to the first. The polygons of objects are clockwise (y up), so
// that the normals of their edges point outwards.
using Polygon = std::vector<Vector2>;

// The point of an edge that is nearest to some other point.
struct EdgePoint {
    float distance = 1000;   // farther edges don't count
    Vector2 point;
    Vector2 normal;   // of length 1
    int edge = -1;    // -1: none is near enough
    float t = 0;      // position on the edge, 0 to 1
};

bool containsPoint(const Polygon& polygon, Vector2 point);
EdgePoint nearestOnEdge(const Polygon& polygon, int edge, Vector2 point);
EdgePoint nearestOnOutline(const Polygon& polygon, Vector2 point);

}
