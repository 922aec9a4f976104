#pragma once

#include "engine/render/SpriteBatch.h"

namespace Fluvo {

// A tray with round ends, for words above all screens.
void drawPill(Tessaro::SpriteBatch& batch, const Tessaro::Rect& place, Tessaro::Color color, int layer);

}
