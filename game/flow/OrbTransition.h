#pragma once

#include "engine/ui/ScreenTransition.h"

namespace Fluvo {

// Makes transitions of type kOrb; null for other types. The halves of a ball close over the screen, then
// part again. If the parameter "Open" is 1, the transition starts with the halves closed.
std::unique_ptr<Tessaro::ScreenTransition> makeOrb(int type);

}
