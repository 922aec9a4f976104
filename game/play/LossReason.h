#pragma once

namespace Fluvo {

class World;

// Why the level was lost: the key of a line for the player. Null where there is nothing to say.
const char* findLossReason(World& world);

}
