#pragma once

namespace Fluvo {

class World;

// Returns the key of a text that tells the player why the level was lost. Null: there is nothing to say.
const char* findLossReason(World& world);

}
