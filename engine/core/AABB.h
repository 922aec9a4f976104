#pragma once

#include "engine/core/Vector2.h"

#include <algorithm>

namespace Tessaro {

// An axis-aligned box. It starts out empty and grows to include points and boxes. Points on its edges are
// inside.
struct AABB {
    Vector2 min;
    Vector2 max;
    bool valid = false;

    AABB() = default;
    AABB(Vector2 min, Vector2 max) : min(min), max(max), valid(true) {}

    void expandToInclude(Vector2 point) {
        if (!valid)
            *this = AABB(point, point);
        min = {std::min(min.x, point.x), std::min(min.y, point.y)};
        max = {std::max(max.x, point.x), std::max(max.y, point.y)};
    }
    void expandToInclude(const AABB& box) {
        expandToInclude(box.min);
        expandToInclude(box.max);
    }
    void clipTo(const AABB& box) {
        if (!valid)
            return;
        min = {std::max(min.x, box.min.x), std::max(min.y, box.min.y)};
        max = {std::min(max.x, box.max.x), std::min(max.y, box.max.y)};
    }
    bool contains(Vector2 p) const {
        return valid && p.x >= min.x && p.x <= max.x && p.y >= min.y && p.y <= max.y;
    }
    bool intersects(const AABB& o) const {
        return min.x <= o.max.x && max.x >= o.min.x && min.y <= o.max.y && max.y >= o.min.y;
    }
    Vector2 size() const { return max - min; }
    Vector2 centre() const { return (min + max) * 0.5f; }
};

}
