#pragma once

#include "game/data/Kinds.h"
#include "game/ground/Grid.h"

namespace Fluvo {

// Something that happened to soil or fluid. Sounds, effects and the score depend on these events.
struct GroundEvent {
    enum Type {
        LeftSideways,   // a particle left the level and was removed
        LeftBelow,      // in the direction of gravity
        LeftAbove,
        Boiled,           // coal turned fluid into steam
        CoalDoused,       // ooze removed one cell of coal
        AlgaeGrew,        // water made algae grow
        AlgaeDied,        // poison removed one cell of algae
        AlgaePetrified,   // ooze turned the algae around it into rock
        DirtBurnt,        // ooze removed one cell of dirt
        Dried,            // mud became soil
        Poisoned,         // poison turned water or mud into poison
        Muddied,          // mud turned water into mud
        Annihilated,      // ooze and another fluid removed each other
        Exploded,         // ooze and poison removed the soil and fluid around them
    };
    Type type;
    FluidType fluid;   // the fluid that was changed or removed
    Vector2 point;
};

}
