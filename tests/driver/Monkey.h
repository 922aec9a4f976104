#pragma once

#include <string>

class Player;

// A player who tries everything, everywhere and at any moment: taps, draws strokes, rests a finger, turns to
// another window, closes the game. The same seed gives the same actions. Throws a Failure if it finds a
// fault, such as ducks that were won and are lost.
namespace Monkey {

// Prints every action as a line of a script, which can be played again to reproduce a fault. `plans` is a
// folder with plans of levels, so that some of them are won, too.
void play(Player& player, double seconds, const std::string& plans = {});

// Returns from any screen to the menu, with the back key and by tapping.
void goHome(Player& player);

// Taps until the screens have changed, without the back key, because many devices have none.
void goOn(Player& player);

}
