#pragma once

#include "engine/core/AABB.h"
#include "game/objects/Polygon.h"

#include <vector>

namespace Tessaro {
class Node;
}

namespace Fluvo {

using Tessaro::AABB;

// The polygons of an object, which fluid and fingers can touch. They move with the object.
class ObjectShapes {
public:
    void add(Polygon polygon);   // in the object's own space, before scale and turn
    void removeLast();
    void clear();

    // Moves the polygons with the node. The polygon `kept` stays as it is: the outline of a wind that
    // obstacles have shortened. -1: there is none.
    void placeLike(const Tessaro::Node& node, int kept = -1);
    // For objects without polygons, and for soft bodies.
    void setBounds(const AABB& bounds) { mBounds = bounds; }

    int count() const { return int(mWorld.size()); }
    const Polygon& local(int i) const { return mLocal[std::size_t(i)]; }
    const Polygon& world(int i) const { return mWorld[std::size_t(i)]; }
    Polygon& world(int i) { return mWorld[std::size_t(i)]; }
    const AABB& bounds() const { return mBounds; }   // in the world

    int findContaining(Vector2 point) const;      // the first polygon around the point; -1: none
    EdgePoint nearestEdge(Vector2 point) const;   // of all polygons
    bool raycast(Vector2 from, Vector2 to, int ignored, float& distance, Vector2& hit, Vector2& normal) const;

private:
    std::vector<Polygon> mLocal;
    std::vector<Polygon> mWorld;
    AABB mBounds;
};

}
