#pragma once

#include "game/data/Kinds.h"
#include "game/ground/Material.h"

namespace Fluvo {

// The properties of a fluid. Lengths are in world units, times in seconds.
struct FluidKind {
    float sizeMinimum;   // drawn width of a lone particle
    float sizeMaximum;   // drawn width of a particle in a crowd
    float gravity;       // factor of 10 units/s²; negative for steam, which rises
    float mass;
    float stiffness;
    float nearStiffness;
    float restDensity;
    float viscosity;
    float damping;           // fraction of the speed that is left after a step
    float lonelyTime;        // a lone particle at rest is removed after this time; 0: never
    float dryingRate;        // per second; dryness goes from 0 to 1
    float dryingExchange;    // when two particles touch, the drier one loses this fraction of the difference
    Material deposit;        // the soil that a dried particle becomes
    Material bakedDeposit;   // the soil that a dried particle becomes if it is baked
    float spacing;           // square of the least distance between a spout's new particle and its last ones
    bool splashes;           // whether it makes splashes and bubbles
    bool boils;              // on coal, it turns to steam
    bool isDyed;             // where it touches poison, it turns to poison
    bool passesMoss;         // false: moss absorbs it
};

extern const FluidKind kFluidKinds[kFluidTypeCount];

}
