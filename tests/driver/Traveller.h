#pragma once

#include <string>

class Player;

// Goes through the game by its own doors, and answers whatever comes in between as most players do.
namespace Traveller {

// From the results, the map or the menu into this level, until it can be played. Fails when the way is
// closed.
void enter(Player& player, const std::string& levelID);

// Plays the level as its plan in this folder has it, until the results. The careless make its mistakes first,
// and are content with any win.
void win(Player& player, const std::string& plans, bool isCareless);

}
