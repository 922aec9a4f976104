#pragma once

#include <string>

class Player;

// Goes through the game as players do, and taps what most of them tap on each screen.
namespace Traveller {

// Goes from the results, the map or the menu to this level, and starts it. Fails if the level is locked.
void enter(Player& player, const std::string& levelID);

// Plays the level by its plan in the folder `plans`, until the results. A careless player first makes the
// mistakes from the level's .wrong file, and accepts any win.
void win(Player& player, const std::string& plans, bool isCareless);

}
