#pragma once

#include "engine/core/SharedPtr.h"

namespace Tessaro {
class SpriteBatch;
class Texture;
}

namespace Fluvo {

class FluidSimulation;

// Draws a highlight on some puffs of steam, so that a channel full of steam isn't one grey area.
class SteamPuffPainter {
public:
    SteamPuffPainter();

    void draw(Tessaro::SpriteBatch& batch, const FluidSimulation& fluid) const;

private:
    Tessaro::SharedPtr<Tessaro::Texture> mCurl;
};

}
