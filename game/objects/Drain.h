#pragma once

#include "game/objects/Prospects.h"
#include "game/objects/Spout.h"

namespace Fluvo {

// Removes all fluid that touches it.
class Drain : public Spout {
public:
    using Spout::Spout;

    bool handleParticle(FluidSimulation&, int, int) override { return true; }
    void addProspects(Prospects& prospects) const override {
        Spout::addProspects(prospects);
        const AABB area = mShapes.bounds();
        prospects.drains.push_back({area.centre().x, area.max.y});
    }
};

}
