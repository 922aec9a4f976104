#pragma once

#include "tests/driver/Plan.h"

#include <vector>

// Attempts of players who dig without thinking: not at all, a little where no fluid is, straight from the
// fluid to the friend, in a zigzag, or everywhere.
std::vector<Strokes> thoughtlessPlayers(const Launch::Level& level);
