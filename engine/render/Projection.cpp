/*
 * Loads the projection and view matrices for screen or world coordinates, and remembers for each
 * thread how large a screen pixel is in those units.
 */
#include "engine/render/Projection.h"

#include "engine/render/FrameTrace.h"
#include "engine/render/GraphicsGL.h"

namespace Tessaro {

namespace {

thread_local float sPixelSize = 1;

void project(Vector2 lowerLeft, Vector2 upperRight, float near, float far) {
    FrameTrace::setProjection(lowerLeft, upperRight);
    glMatrixMode(GL_PROJECTION);
    glLoadIdentity();
    glOrtho(lowerLeft.x, upperRight.x, lowerLeft.y, upperRight.y, near, far);
    glMatrixMode(GL_MODELVIEW);
    glLoadIdentity();
    glTranslatef(0, 0, -0.11f);   // behind the near plane, so that a depth of 0 is visible
    GraphicsGL::blendPremultiplied();
}

}

float getPixelSize() { return sPixelSize; }

void useScreenProjection(Vector2 size) {
    // Passing size.y as the lower edge puts y = 0 at the top.
    project({0, size.y}, {size.x, 0}, 0.1f, 1);
    sPixelSize = 1;
}

void useWorldProjection(Vector2 centre, Vector2 size) {
    project(centre - size * 0.5f, centre + size * 0.5f, 0.05f, 5);
    // A world width of 20 on a screen 1000 pixels wide gives 0.02.
    sPixelSize = size.x / screenMetrics().size.x;
}

}
