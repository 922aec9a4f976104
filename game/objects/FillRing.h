#pragma once

#include "engine/core/Color.h"
#include "engine/core/Vector2.h"

namespace Tessaro {
class SpriteBatch;
}

namespace Fluvo {

// A wavy ring that expands, and disappears when it reaches its radius.
struct FillRing {
    Tessaro::Vector2 centre = {};
    Tessaro::Color color = {};
    float progress = 0;   // 0 to 1
    float radius = 100;
    float thickness = 10;
    int segments = 32;        // 64 at most
    bool fadeInner = false;   // transparent at the inner edge
    // Number of waves around the ring, `amplitude` high; they turn by `phase` while it expands.
    int waves = 0;
    float amplitude = 0;
    float phase = 0;
};

void drawFillRing(Tessaro::SpriteBatch& batch, const FillRing& ring);

}
