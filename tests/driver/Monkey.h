#pragma once

#include <string>

class Player;

// Somebody who tries everything, everywhere and at any moment: taps, strokes, rests a finger, turns to
// another window, closes the game. The same for the same seed. Ends with a Failure where a player would lose
// something.
namespace Monkey {

// All that it does is told on the standard output as lines of a script, which lead to the same place again.
// `plans` is a folder with plans of levels, so that some of them are won, too.
void play(Player& player, double seconds, const std::string& plans = {});

// From any screen, with the back key and what there is to tap, until the menu is there.
void goHome(Player& player);

// By touch alone, until other screens are there: many devices have no back key.
void goOn(Player& player);

}
