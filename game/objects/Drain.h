/*
 * Reports the kind of each drop that touches the drain to the level, if there is one, and returns
 * true in either case.
 */
#pragma once

#include "game/ground/FluidSimulation.h"
#include "game/objects/LevelServices.h"
#include "game/objects/Prospects.h"
#include "game/objects/Spout.h"

namespace Fluvo {

// Removes all fluid that touches it.
class Drain : public Spout {
public:
    using Spout::Spout;

    bool handleParticle(FluidSimulation& fluid, int particle, int) override {
        if (mLevel)
            mLevel->fluidDrained(fluid.kindOf(particle));
        return true;
    }
    void addProspects(Prospects& prospects) const override {
        Spout::addProspects(prospects);
        // The middle of the edge at max.y: a box from (2, 0) to (6, 3) gives (4, 3).
        const AABB area = mShapes.bounds();
        prospects.drains.push_back({area.centre().x, area.max.y});
    }
};

}
