#pragma once

#include "engine/core/SharedPtr.h"

namespace Tessaro {
class SpriteBatch;
class Texture;
}

namespace Fluvo {

class FluidSimulation;

// Light on the upper left of some puffs. It drifts with them, so that a full channel isn't one grey slab.
class SteamPuffPainter {
public:
    SteamPuffPainter();

    void draw(Tessaro::SpriteBatch& batch, const FluidSimulation& fluid) const;

private:
    Tessaro::SharedPtr<Tessaro::Texture> mCurl;
};

}
