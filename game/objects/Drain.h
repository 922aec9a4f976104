#pragma once

#include "game/objects/Spout.h"

namespace Fluvo {

// Removes all fluid that touches it.
class Drain : public Spout {
public:
    using Spout::Spout;

    bool handleParticle(FluidSimulation&, int, int) override { return true; }
};

}
