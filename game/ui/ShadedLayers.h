#pragma once

namespace Tessaro {
class SpriteBatch;
class WidgetManager;
}

namespace Fluvo {

// Draws all widgets. Those of layer 1 darken what is below them, like tinted glass.
void drawShadedLayers(Tessaro::WidgetManager& widgets, Tessaro::SpriteBatch& batch);

}
