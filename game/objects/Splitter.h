#pragma once

#include "game/objects/Spout.h"

namespace Fluvo {

// Passes each drop on to one of the spouts that it is connected to.
class Splitter : public Spout {
public:
    using Spout::Spout;

    bool handleParticle(FluidSimulation& fluid, int particle, int shape) override;
};

}
