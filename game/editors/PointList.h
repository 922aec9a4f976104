#pragma once

#include "engine/scene/Node.h"

#include <set>
#include <vector>

namespace Fluvo {

using Tessaro::Vector2;

// The points of a shape or a path that is being edited. They are stored relative to a thing, but the
// functions take positions in the world.
class PointList {
public:
    std::vector<Vector2> points;
    std::set<int> chosen;
    bool isCurve = false;   // a Bezier curve: every third point is on it, the others bend it
    bool snaps = false;
    Vector2 grid = {0.1f, 0.1f};
    Tessaro::Node frame;   // position, angle and scale of the thing

    Vector2 inWorld(int index) const { return frame.localToWorld(points[std::size_t(index)]); }
    int findNearest(Vector2 place, float reach) const;   // -1: none
    void toggle(int index);
    void chooseAllOrNone();

    bool canAdd() const;   // true if one point is chosen; on a curve, it must be an end
    bool canRemove() const { return !chosen.empty() && chosen.size() != points.size(); }
    void add();
    void remove();

    // A gesture begins with grip(). The other calls take the whole change since then.
    void grip();
    void move(Vector2 way);
    void turn(float angle);     // radians, around the middle of the chosen points
    void scale(float factor);   // from the origin of the world

private:
    Vector2 _snapped(Vector2 place) const;
    void _set(int index, Vector2 place) { points[std::size_t(index)] = frame.worldToLocal(place); }

    std::vector<Vector2> mStart;   // in the world
    Vector2 mPivot;
};

}
