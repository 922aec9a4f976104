#pragma once

#include "engine/core/Color.h"
#include "engine/core/Rect.h"
#include "engine/core/SharedPtr.h"

namespace Tessaro {
class Sprite;
class Texture;
}

namespace Fluvo {

// Draws `meter` over a sprite, cut to the sprite's shape. `fill` is the part of the meter's texture that
// covers the sprite, in fractions of the texture: move it up or down to set the level. This draws at once, so
// flush the batch first.
void drawFillMeter(const Tessaro::Sprite& sprite, const Tessaro::SharedPtr<Tessaro::Texture>& meter,
                   const Tessaro::Rect& fill, Tessaro::Color color = {});

}
