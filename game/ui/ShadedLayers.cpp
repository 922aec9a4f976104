/*
 * Draws the widgets in three runs of layers, with a flush after each so that its sprites are drawn
 * before the blend function changes.
 */
#include "game/ui/ShadedLayers.h"

#include "engine/render/GraphicsGL.h"
#include "engine/render/Projection.h"
#include "engine/render/SpriteBatch.h"
#include "engine/ui/WidgetManager.h"

namespace Fluvo {

using namespace Tessaro;

void drawShadedLayers(WidgetManager& widgets, SpriteBatch& batch) {
    const struct {
        int first, last;
        GLenum source;
    } runs[] = {{0, 0, GL_ONE}, {1, 1, GL_DST_COLOR}, {2, -1, GL_ONE}};
    useScreenProjection();
    for (const auto& run : runs) {
        // In layer 1 the result is source * below + below * (1 - alpha): an opaque 0.5 over 0.8
        // gives 0.4.
        GraphicsGL::setBlendFunc(true, run.source, GL_ONE_MINUS_SRC_ALPHA);
        batch.start();
        widgets.drawLayers(batch, run.first, run.last);
        batch.flush();
    }
}

}
