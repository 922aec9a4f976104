#pragma once

namespace Tessaro {
class SpriteBatch;
class WidgetManager;
}

namespace Fluvo {

// Draws all widgets; those of layer 1 darken what lies below them, like glass.
void drawShadedLayers(Tessaro::WidgetManager& widgets, Tessaro::SpriteBatch& batch);

}
