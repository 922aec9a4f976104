#pragma once

#include "game/ground/FluidReactions.h"
#include "game/ground/FluidSimulation.h"
#include "game/ground/GroundEvent.h"
#include "game/ground/Playfield.h"
#include "game/ground/Soil.h"
#include "game/ground/SoilWalls.h"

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
    Ground(const Ground&) = delete;
    Ground& operator=(const Ground&) = delete;

    Soil soil;
    FluidSimulation fluid;
    Playfield field;
    GroundRules rules;
    std::vector<GroundEvent> events;   // whoever reads them clears them

    void beginFrame() { fluid.frameUpdate(); }
    void step(float dt);
    void refresh() { soil.refresh(); }

    void report(GroundEvent::Type type, FluidType fluid, Vector2 point) {
        events.push_back({type, fluid, point});
    }

private:
    SoilWalls mWalls{*this};
    FluidReactions mReactions{*this};
};

}
