#pragma once

#include "engine/ui/ScreenTransition.h"

namespace Fluvo {

// Makes type kOrb: the halves of a soap ball meet over the screen, hold, and part again. With "Open" they
// begin as one.
std::unique_ptr<Tessaro::ScreenTransition> makeOrb(int type);

}
