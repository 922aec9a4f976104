#pragma once

#include "engine/core/ScreenMetrics.h"

namespace Tessaro {

// For widgets and everything else that is placed in pixels of the screen: y points down, blending is that of
// premultiplied pictures. Every screen draws its widgets with
//
//     useScreenProjection();
//     mBatch.start();
//     mWidgets.draw(mBatch);
//     mBatch.flush();
void useScreenProjection(Vector2 size = screenMetrics().size);

// The part of a world that a camera sees, y up; a negative height turns it over.
void useWorldProjection(Vector2 centre, Vector2 size);

// How large a pixel of the screen is in the units of the last projection. Edges are softened over one.
float getPixelSize();

}
