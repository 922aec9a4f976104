#pragma once

#include "game/ground/FluidKind.h"
#include "game/ground/Grid.h"

namespace Fluvo {

// What soil and fluids did, for whoever plays the sounds, shows the sparks and keeps the score.
struct GroundEvent {
    enum Type {
        LeftSideways,   // a particle is out of the level and gone
        LeftBelow,      // in the direction of its weight
        LeftAbove,
        Boiled,           // by coal
        CoalDoused,       // one cell of it, by ooze
        AlgaeGrew,        // on water
        AlgaeDied,        // one cell, of poison
        AlgaePetrified,   // all around, by ooze
        DirtBurnt,        // one cell, by ooze
        Dried,            // mud became soil
        Poisoned,         // water or mud, by poison
        Muddied,          // water
        Annihilated,      // by ooze, which is gone as well
        Exploded,         // ooze with poison; all around is gone
    };
    Type type;
    FluidType fluid;   // what it happened to
    Vector2 point;
};

}
