#pragma once

#include "engine/core/Color.h"
#include "engine/core/Rect.h"
#include "engine/core/SharedPtr.h"

namespace Tessaro {
class Sprite;
class Texture;
}

namespace Fluvo {

// Paints a meter over the picture that a sprite shows, within that picture's shape. `fill` is the part of the
// meter's own picture that covers the sprite, in fractions of it: moving it up and down sets the level. Draws
// at once, so flush the batch before.
void drawFillMeter(const Tessaro::Sprite& sprite, const Tessaro::SharedPtr<Tessaro::Texture>& meter,
                   const Tessaro::Rect& fill, Tessaro::Color color = {});

}
