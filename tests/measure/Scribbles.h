#pragma once

#include "tests/driver/Launch.h"

class Player;

// Plays a level with random strokes, as small children do. Prints how many attempts win, the strokes of each
// win, and the reasons of the others.
void scribble(Player& player, const Launch::Level& level, int attempts);
