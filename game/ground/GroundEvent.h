#pragma once

#include "game/ground/FluidKind.h"
#include "game/ground/Grid.h"

namespace Fluvo {

// What soil and fluids did, for whoever plays the sounds, shows the sparks and keeps the score.
struct GroundEvent {
    enum Type {
        LeftSideways,   // a particle left the level and is gone; `point` is where
        LeftBelow,      // the way it should fall
        LeftAbove,
        Boiled,           // coal turned it to steam
        CoalDoused,       // ooze took a cell of coal with it
        AlgaeGrew,        // on water
        AlgaeDied,        // of poison
        AlgaePetrified,   // all around, by ooze
        DirtBurnt,        // one cell, by ooze
        Dried,            // mud became soil
        Poisoned,         // water or mud turned to poison
        Muddied,          // water turned to mud
        Annihilated,      // ooze, and `fluid` that touched it; also when `point` saw ooze first, see `quiet`
        Exploded,         // ooze and poison; soil and fluid around are gone
    };
    Type type;
    FluidType fluid;
    Vector2 point;
    bool quiet = false;   // no puffs, no loss
};

}
