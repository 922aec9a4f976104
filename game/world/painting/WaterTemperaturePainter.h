#pragma once

#include "engine/scene/ParticleSystem.h"
#include "game/ground/FluidSimulation.h"

namespace Fluvo {

// Shows the temperature of water without colours: steam rises from hot water, and ice drifts in cold water.
class WaterTemperaturePainter {
public:
    WaterTemperaturePainter();

    void update(const FluidSimulation& fluid, float dt);   // call it once per drawn frame
    void draw(Tessaro::SpriteBatch& batch, const FluidSimulation& fluid) const;

private:
    void _rise(const FluidSimulation& fluid, Tessaro::Vector2 from);
    void _freeze(const FluidSimulation& fluid);

    Tessaro::ParticleSystem mWisps;
    std::vector<Tessaro::SharedPtr<Tessaro::Texture>> mWisp;
    std::vector<ParticleRef> mIcy;   // drops with ice
    Tessaro::SharedPtr<Tessaro::Texture> mIce;
};

}
