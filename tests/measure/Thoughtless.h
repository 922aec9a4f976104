#pragma once

#include "tests/driver/Plan.h"

#include <vector>

// How players dig who don't think: not at all, from the fluid straight to the friend, up and down the whole
// ground.
std::vector<Strokes> thoughtlessPlayers(const Launch::Level& level);
