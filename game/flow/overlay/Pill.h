#pragma once

#include "engine/render/SpriteBatch.h"

namespace Fluvo {

// Draws a bar with round ends, the background of notices and subtitles.
void drawPill(Tessaro::SpriteBatch& batch, const Tessaro::Rect& place, Tessaro::Color color, int layer);

}
