#pragma once

#include "engine/scene/Node.h"

#include <set>
#include <vector>

namespace Fluvo {

using Tessaro::Vector2;

// The points of a shape or of a path while they are edited. They lie in the space of a thing; fingers come in
// that of the world.
class PointList {
public:
    std::vector<Vector2> points;
    std::set<int> chosen;
    bool isCurve = false;   // every third point lies on it, the others draw it to them
    bool snaps = false;
    Vector2 grid = {0.1f, 0.1f};
    Tessaro::Node frame;   // the thing

    Vector2 inWorld(int index) const { return frame.localToWorld(points[std::size_t(index)]); }
    int findNearest(Vector2 place, float reach) const;   // -1: none
    void toggle(int index);
    void chooseAllOrNone();

    bool canAdd() const;   // behind the one that is chosen
    bool canRemove() const { return !chosen.empty() && chosen.size() != points.size(); }
    void add();
    void remove();

    // A gesture: each call says how far it has come since it began.
    void grip();
    void move(Vector2 way);
    void turn(float angle);     // radians, about the middle of what is chosen
    void scale(float factor);   // from the origin of the world

private:
    Vector2 _snapped(Vector2 place) const;
    void _set(int index, Vector2 place) { points[std::size_t(index)] = frame.worldToLocal(place); }

    std::vector<Vector2> mStart;   // in the world
    Vector2 mPivot;
};

}
