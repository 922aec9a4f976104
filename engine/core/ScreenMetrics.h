#pragma once

#include "engine/core/Vector2.h"

namespace Tessaro {

// The view that the game draws into. The shell sets it before anything else starts; layouts, cameras and
// fonts read it. Layouts use these pixels, whatever size the window has.
struct ScreenMetrics {
    Vector2 size = {720, 1280};
    float pixelsPerMM = 326 / 25.4f;
    int graphicsClass = 512;   // below 128: weak device; 512 and up: strong device
    bool notched = false;
};

inline ScreenMetrics& screenMetrics() {
    static ScreenMetrics sMetrics;
    return sMetrics;
}

}
