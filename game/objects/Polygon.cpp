/*
 * Tests points against closed outlines and finds the nearest place on them. nearestOnOutline tries
 * the edges one by one with nearestOnEdge, whose normals point outwards only if the corners are
 * clockwise.
 */
#include "game/objects/Polygon.h"

#include "engine/core/VectorTools.h"

namespace Fluvo {

// Counts how often the outline winds around the point.
bool containsPoint(const Polygon& polygon, Vector2 point) {
    int winding = 0;
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        const Vector2 a = polygon[i], b = polygon[(i + 1) % polygon.size()];
        const float side = cross(b - a, point - a);
        // An edge includes its lower end but not its upper one, so a corner level with the point
        // isn't counted twice.
        if (a.y <= point.y)
            winding += b.y > point.y && side > 0;
        else
            winding -= b.y <= point.y && side < 0;
    }
    return winding != 0;
}

EdgePoint nearestOnEdge(const Polygon& polygon, int edge, Vector2 point) {
    const Vector2 a = polygon[std::size_t(edge)], b = polygon[std::size_t(edge + 1) % polygon.size()];
    const Vector2 along = (b - a).normalized();
    EdgePoint nearest;
    nearest.point = Tessaro::VectorTools::closestPointOnSegment(a, b, point, nearest.t);
    nearest.distance = distance(nearest.point, point);
    nearest.normal = {-along.y, along.x};
    nearest.edge = edge;
    return nearest;
}

EdgePoint nearestOnOutline(const Polygon& polygon, Vector2 point) {
    EdgePoint nearest;
    for (int i = 0; i < int(polygon.size()); ++i) {
        // The first candidate must beat the default distance of 1000; otherwise edge stays -1. On
        // a tie the earlier edge wins.
        const EdgePoint candidate = nearestOnEdge(polygon, i, point);
        if (candidate.distance < nearest.distance)
            nearest = candidate;
    }
    return nearest;
}

}
