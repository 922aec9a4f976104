#pragma once

#include "game/objects/Mishap.h"

namespace Fluvo {

class World;

// Each returns the key of a text for the player. Null: there is nothing to say.
const char* findLossReason(World& world);
const char* findWorry(World& world);    // why it may be impossible to win the level
const char* findRemark(World& world);   // why fluid doesn't help the friend yet
const char* describeMishap(Mishap mishap);

}
