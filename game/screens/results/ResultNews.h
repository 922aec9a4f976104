#pragma once

#include "game/ui/ScreenArguments.h"

#include <vector>

namespace Fluvo {

struct LevelChoice;

// Returns what the player is told after a win: that a lost thing was found, and what is special in a new
// location. `foundThing` is the ID of a collectible; -1: none.
std::vector<News> findNews(const LevelChoice& level, int foundThing);

}
