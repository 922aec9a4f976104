#pragma once

#include "engine/core/AABB.h"

namespace Fluvo {

using Tessaro::AABB;
using Tessaro::Vector2;

// The area of a level, and the direction in which things fall.
struct Playfield {
    static constexpr float kMargin = 22.5f;

    Playfield() = default;
    Playfield(int columns, int rows, float cellSize, bool upsideDown = false) : upsideDown(upsideDown) {
        const Vector2 half = Vector2(float(columns), float(rows)) * (cellSize * 0.5f);
        play = AABB(-half, half);
        simulation = AABB(play.min - Vector2(kMargin, kMargin), play.max + Vector2(kMargin, kMargin));
    }

    AABB play;         // fluid that leaves it sideways or downwards is lost
    AABB simulation;   // larger than `play`; steam is lost only when it rises out of this area
    bool upsideDown = false;
    float headroom = 0;   // in upside-down levels, fluid is lost this far above `play`
};

}
