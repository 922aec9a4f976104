#include "game/ground/FluidKind.h"

namespace Fluvo {

// clang-format off
const FluidKind kFluidKinds[kFluidTypeCount] = {
    //         size    gravity  mass   stiff  near  rest  visc  damping  lonely  drying      leaves          spacing splashes boils  dyed   passes moss
    /* steam */ {3,   4.5f, -0.65f, 0.15f, 1, 100,  1,  0.4f, 0.99f,   0, 0,    1,     kEmpty, kEmpty, 0.1f,   false,   false, false, true},
    /* water */ {1.6f, 6,   1,      1,     3, 1000, 16, 0.2f, 0.9999f, 0, 0,    1,     kEmpty, kEmpty, 0.3f,   true,    true,  true,  false},
    /* poison */{1.6f, 6,   1,      1,     3, 1000, 16, 0.2f, 0.9999f, 0, 0,    1,     kEmpty, kEmpty, 0.1f,   true,    true,  false, false},
    /* ooze */  {1.6f, 6,   1,      1,     9, 1500, 36, 0.6f, 0.9999f, 3, 0,    1,     kEmpty, kEmpty, 0.003f, false,   false, false, false},
    /* mud */   {1.6f, 6,   1,      1,     3, 1000, 36, 0.6f, 0.9999f, 0, 0.1f, 0.05f, kDirt,  kRock,  0.5f,   false,   true,  true,  false},
};
// clang-format on

}
