#pragma once

#include "engine/core/SharedPtr.h"

#include <vector>

namespace Tessaro {
class SpriteBatch;
class Texture;
}

namespace Fluvo {

class FluidSimulation;

// Little clouds that drift with the steam, so that a full channel isn't one grey slab.
class SteamPuffPainter {
public:
    SteamPuffPainter();

    void draw(Tessaro::SpriteBatch& batch, const FluidSimulation& fluid) const;

private:
    std::vector<Tessaro::SharedPtr<Tessaro::Texture>> mPictures;
};

}
