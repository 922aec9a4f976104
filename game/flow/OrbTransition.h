#pragma once

#include "engine/ui/ScreenTransition.h"

namespace Fluvo {

// Makes transitions of type kOrb; null for other types. The halves of a soap ball close over the screen, then
// part again. With the parameter "Open", they are closed from the beginning.
std::unique_ptr<Tessaro::ScreenTransition> makeOrb(int type);

}
