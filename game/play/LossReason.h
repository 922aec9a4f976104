#pragma once

#include <string>

namespace Fluvo {

class World;

// Why the level was lost, in a line, in the player's language; empty where a challenge has its own rules.
std::string describeLoss(const World& world);

}
