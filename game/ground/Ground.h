#pragma once

#include "game/ground/FluidSimulation.h"
#include "game/ground/GroundEvent.h"
#include "game/ground/Playfield.h"
#include "game/ground/Soil.h"

#include <vector>

namespace Fluvo {

// What a level may change about its ground.
struct GroundRules {
    bool bonusLevel = false;              // nothing comes back from above or below
    bool spongeRock = false;              // rock drinks what touches it
    Material petrified = kRock;           // what ooze makes of algae
    MaterialSet diggable = only(kDirt);   // by a finger; a blast breaks rock as well
};

// Soil and fluids of one level and all that happens between them. A frame is: beginFrame, digging, any number
// of fixed steps, refresh.
class Ground {
public:
    Ground(const SoilImage& image, const Playfield& field, float cellSize = 0.8f);

    Soil soil;
    FluidSimulation fluid;
    Playfield field;
    GroundRules rules;
    std::vector<GroundEvent> events;   // whoever reads them clears them

    void beginFrame() { fluid.frameUpdate(); }
    void step(float dt);
    void refresh() { soil.refresh(); }
};

}
