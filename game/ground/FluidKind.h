#pragma once

#include "game/data/Kinds.h"
#include "game/ground/Material.h"

namespace Fluvo {

// The character of a fluid. Lengths are world units, times are seconds.
struct FluidKind {
    float sizeMinimum;   // the drawn width of a lone particle, and of one in a crowd
    float sizeMaximum;
    float gravity;   // of 10 units/s²; steam rises
    float mass;
    float stiffness;
    float nearStiffness;
    float restDensity;
    float viscosity;
    float damping;          // what is left of the speed after a step
    float lonelyTime;       // a particle that lies alone and still is gone after this; 0: never
    float dryingRate;       // dryness, from 0 to 1, a second
    float dryingExchange;   // the share of the difference that two touching particles level out
    Material deposit;       // what a dried particle leaves, and a baked one
    Material bakedDeposit;
    float life;   // at birth; one with less than the minimum is removed
    float minimumLife;
    float spacing;   // squared: a spout moves its last particles this far apart
    bool splashes;   // when it meets itself fast; it has bubbles, too
};

extern const FluidKind kFluidKinds[kFluidTypeCount];

}
