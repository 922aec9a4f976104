#pragma once

#include "engine/render/SpriteBatch.h"

namespace Fluvo {

// A bar with round ends, behind texts above all screens.
void drawPill(Tessaro::SpriteBatch& batch, const Tessaro::Rect& place, Tessaro::Color color, int layer);

}
