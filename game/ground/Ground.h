#pragma once

#include "game/ground/FluidReactions.h"
#include "game/ground/FluidSimulation.h"
#include "game/ground/GroundEvent.h"
#include "game/ground/Playfield.h"
#include "game/ground/Soil.h"
#include "game/ground/SoilWalls.h"

#include <vector>

namespace Fluvo {

// Rules of the ground that a level can change.
struct GroundRules {
    bool bonusLevel = false;      // what leaves at the top or bottom is removed, even if it might come back
    bool spongeRock = false;      // rock absorbs fluid that touches it
    Material petrified = kRock;   // what algae becomes when ooze touches it
    MaterialSet diggable = only(kDirt);   // what a finger can dig; explosions break rock as well
};

// The things in a level, as far as the ground has to know them.
class GroundThings {
public:
    virtual ~GroundThings() = default;
    virtual bool isSolidAt(Vector2 point) const = 0;   // true inside a pipe or a gate, for example
};

// The soil and the fluids of one level, and how they react to each other. In each frame, call beginFrame(),
// dig, call step() any number of times, then refresh().
class Ground {
public:
    Ground(const SoilImage& image, const Playfield& field, float cellSize = 0.8f);
    Ground(const Ground&) = delete;
    Ground& operator=(const Ground&) = delete;

    Soil soil;
    FluidSimulation fluid;
    Playfield field;
    GroundRules rules;
    std::vector<GroundEvent> events;        // the caller reads and clears them
    const GroundThings* things = nullptr;   // null if there are none

    void beginFrame() { fluid.frameUpdate(); }
    void step(float dt);
    void refresh() { soil.refresh(); }
    // True if something solid lies between two drops at these places, which are so close that fluids react.
    bool areApart(Vector2 a, Vector2 b) const;

    void report(GroundEvent::Type type, FluidType fluid, Vector2 point) {
        events.push_back({type, fluid, point});
    }

private:
    SoilWalls mWalls{*this};
    FluidReactions mReactions{*this};
};

}
