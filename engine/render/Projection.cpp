#include "engine/render/Projection.h"

#include "engine/render/GraphicsGL.h"

namespace Tessaro {

namespace {

void project(float left, float right, float bottom, float top) {
    glMatrixMode(GL_PROJECTION);
    glLoadIdentity();
    glOrthof(left, right, bottom, top, 0.1f, 1);
    glMatrixMode(GL_MODELVIEW);
    glLoadIdentity();
    glTranslatef(0, 0, -0.11f);   // what lies at 0 is seen
}

}

void useScreenProjection(Vector2 size) {
    project(0, size.x, size.y, 0);
    GraphicsGL::blendPremultiplied();
}

void useWorldProjection(Vector2 centre, Vector2 size) {
    const Vector2 low = centre - size * 0.5f;
    const Vector2 high = centre + size * 0.5f;
    project(low.x, high.x, low.y, high.y);
}

}
