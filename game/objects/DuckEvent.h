#pragma once

#include "engine/core/Vector2.h"
#include "game/data/Kinds.h"

namespace Fluvo {

using Tessaro::Vector2;

class StarSeed;

// Something that a duck does. The level adds sounds, sparkles and holes in the soil.
struct DuckEvent {
    enum Type {
        ParticleTaken,
        Full,
        Spoiled,
        Cut,            // vanishes, appears or returns: a ring of puffs, scaled by `strength`
        MegaAppeared,   // with a blast of `radius` and `power`
        Shockwave,      // one spark of the ring around a mega duck
        Revealed,       // the end of a traveller's long entrance
        Returned,       // appears at its next place, where the soil is removed
        DiggingOut,     // before it vanishes: removes the soil at its next place
        Travelling,
        Trail,
        Sparkle   // at the place to which the duck will go next
    };
    StarSeed& duck;
    Type type;
    Vector2 position;
    Vector2 from;   // where a travelling duck was one step earlier
    float radius = 0;
    float power = 0;
    float strength = 1;
    bool cutsRock = false;
    FluidType fluid = kWater;
    int gnome = 0;   // 0 water, 1 steam, 2 sludge
};

}
