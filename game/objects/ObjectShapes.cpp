/*
 * Keeps each polygon twice under the same index: as it was given, and as it lies in the world.
 * placeLike() works out the second from the first, so rounding errors don't add up as the object
 * moves. The searches read only the world copies, which hold untransformed corners from add()
 * until the next placeLike().
 */
#include "game/objects/ObjectShapes.h"

#include "engine/core/Trigonometry.h"
#include "engine/core/VectorTools.h"
#include "engine/scene/Node.h"

namespace Fluvo {

void ObjectShapes::add(Polygon polygon) {
    mWorld.push_back(polygon);
    mLocal.push_back(std::move(polygon));
}

void ObjectShapes::removeLast() {
    mWorld.pop_back();
    mLocal.pop_back();
}

void ObjectShapes::clear() {
    mWorld.clear();
    mLocal.clear();
    mBounds = {};
}

// Scales, turns and then shifts each corner. The kept polygon isn't recalculated but still counts
// for the bounds. Without polygons the bounds end up empty, so setBounds() has to come after this
// call.
void ObjectShapes::placeLike(const Tessaro::Node& node, int kept) {
    const Vector2 position = node.getWorldPosition2D(), scale = node.getWorldScale2D();
    const float s = Tessaro::sine(node.getWorldAngle()), c = Tessaro::cosine(node.getWorldAngle());
    mBounds = {};
    for (std::size_t i = 0; i < mLocal.size(); ++i) {
        if (int(i) != kept)
            for (std::size_t k = 0; k < mLocal[i].size(); ++k) {
                const Vector2 p = mLocal[i][k] * scale;
                mWorld[i][k] = position + Vector2(p.x * c - p.y * s, p.x * s + p.y * c);
            }
        for (Vector2 corner : mWorld[i])
            mBounds.expandToInclude(corner);
    }
}

int ObjectShapes::findContaining(Vector2 point) const {
    for (int i = 0; i < count(); ++i)
        if (containsPoint(world(i), point))
            return i;
    return -1;
}

EdgePoint ObjectShapes::nearestEdge(Vector2 point) const {
    EdgePoint nearest;
    for (const Polygon& polygon : mWorld) {
        const EdgePoint candidate = nearestOnOutline(polygon, point);
        if (candidate.distance < nearest.distance)
            nearest = candidate;
    }
    return nearest;
}

// Without a hit, distance is the full length of the ray and hit is its end, but normal isn't
// written.
bool ObjectShapes::raycast(Vector2 from, Vector2 to, int ignored, float& distance, Vector2& hit,
                           Vector2& normal) const {
    const float reach = Tessaro::distance(from, to);
    distance = reach;
    hit = to;
    bool found = false;
    for (int i = 0; i < count(); ++i) {
        if (i == ignored)
            continue;
        const Polygon& polygon = world(i);
        for (std::size_t k = 0; k < polygon.size(); ++k) {
            const Vector2 a = polygon[k], b = polygon[(k + 1) % polygon.size()];
            Vector2 point;
            float onRay, onEdge;
            // Both tests together keep the nearest hit, and the first one among equals. An equal
            // distance is accepted while nothing is found, so that an edge exactly at the end of
            // the ray counts.
            if (!Tessaro::VectorTools::segmentIntersection(from, to, a, b, point, onRay, onEdge) ||
                onRay * reach > distance || (found && onRay * reach == distance))
                continue;
            found = true;
            distance = onRay * reach;
            hit = point;
            // At right angles to the edge: from (0, 0) to (2, 0) it is (0, 1). Which side it
            // points to depends on the order of the corners.
            normal = Vector2(a.y - b.y, b.x - a.x).normalized();
        }
    }
    return found;
}

}
