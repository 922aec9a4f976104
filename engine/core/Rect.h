#pragma once

#include "engine/core/Vector2.h"

namespace Tessaro {

// A corner and a size. On screen y points down and the corner is the upper left one.
struct Rect {
    Vector2 corner;
    Vector2 size;

    static constexpr Rect around(Vector2 centre, Vector2 size) { return {centre - size * 0.5f, size}; }

    constexpr Vector2 centre() const { return corner + size * 0.5f; }
    constexpr Vector2 end() const { return corner + size; }
    constexpr bool contains(Vector2 p) const {
        return p.x >= corner.x && p.y >= corner.y && p.x <= corner.x + size.x && p.y <= corner.y + size.y;
    }
    constexpr bool operator==(const Rect&) const = default;
};

}
