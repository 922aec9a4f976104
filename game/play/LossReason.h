#pragma once

namespace Fluvo {

class World;

// Why the level was lost: the key of a line for the player. Null where there is nothing to say.
const char* findLossReason(World& world);

// What the player is told while the friend is worried and play goes on: what has become of all the fluid.
// Null if that isn't certain.
const char* findTrouble(World& world);

}
