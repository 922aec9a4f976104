#pragma once

#include "engine/core/SharedPtr.h"

namespace Tessaro {
class SpriteBatch;
class Texture;
}

namespace Fluvo {

class FluidSimulation;

// Draws light on the upper left of some puffs. It moves with them, so that a full channel isn't one grey
// area.
class SteamPuffPainter {
public:
    SteamPuffPainter();

    void draw(Tessaro::SpriteBatch& batch, const FluidSimulation& fluid) const;

private:
    Tessaro::SharedPtr<Tessaro::Texture> mCurl;
};

}
