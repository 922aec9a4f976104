#pragma once

#include "engine/core/Vector2.h"

namespace Tessaro {

// The virtual screen that the game draws to. It is set before anything else starts. Layouts use its pixels,
// whatever size the window has.
struct ScreenMetrics {
    Vector2 size = {720, 1280};
    float pixelsPerMM = 326 / 25.4f;

    bool isPhone() const { return size.x / size.y < 0.65f; }   // other screens aren't as narrow
};

inline ScreenMetrics& screenMetrics() {
    static ScreenMetrics sMetrics;
    return sMetrics;
}

}
