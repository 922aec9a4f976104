#include "game/ground/FluidContacts.h"

namespace Fluvo {

void FluidContacts::replace(int, int) {}

}
