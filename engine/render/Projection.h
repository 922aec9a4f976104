#pragma once

#include "engine/core/ScreenMetrics.h"

namespace Tessaro {

// For widgets and everything else with positions in pixels of the screen. y points down, and the blending is
// set for premultiplied pictures. Every screen draws its widgets with
//
//     useScreenProjection();
//     mBatch.start();
//     mWidgets.draw(mBatch);
//     mBatch.flush();
void useScreenProjection(Vector2 size = screenMetrics().size);

// For the part of a world that a camera sees. y points up; a negative height turns it upside down.
void useWorldProjection(Vector2 centre, Vector2 size);

// The size of a screen pixel in the units of the last projection. Soft edges are one pixel wide.
float getPixelSize();

}
