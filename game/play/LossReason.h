#pragma once

namespace Fluvo {

class World;

// Why the level was lost: the key of a line for the player. Null where there is nothing to say.
const char* findLossReason(World& world);

// The same, where a level only looks lost: nothing happens, and what its friend waits for has become
// something else. There may be more of it.
const char* findTrouble(const World& world);

}
