#pragma once

#include "engine/scene/ParticleSystem.h"

namespace Fluvo {

class FluidSimulation;

// Shows the temperature of water without colours: steam rises from hot water, and ice drifts in cold water.
class WaterTemperaturePainter {
public:
    WaterTemperaturePainter();

    void update(const FluidSimulation& fluid, float dt);   // call it once per drawn frame
    void draw(Tessaro::SpriteBatch& batch, const FluidSimulation& fluid) const;

private:
    void _rise(const FluidSimulation& fluid, Tessaro::Vector2 from);

    Tessaro::ParticleSystem mWisps;
    std::vector<Tessaro::SharedPtr<Tessaro::Texture>> mWisp;
    Tessaro::SharedPtr<Tessaro::Texture> mIce;
};

}
