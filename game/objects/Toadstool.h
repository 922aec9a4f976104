#pragma once

#include "game/ground/FluidSimulation.h"
#include "game/objects/InteractiveObject.h"

#include <vector>

namespace Fluvo {

// Poisons the water that runs over it.
class Toadstool : public InteractiveObject {
public:
    Toadstool(Vector2 position, Vector2 scale, float angle = 0);

    void update(float dt) override;
    bool handleParticle(FluidSimulation& fluid, int particle, int shape) override;
    void addProspects(Prospects& prospects) const override;

private:
    std::vector<ParticleRef> mTouched;   // water that touched it in this step
};

}
