#pragma once

class Player;

// Follows the hint of this level as players do. Draws one stroke after the other, a little off. A usual
// stroke takes `seconds`, and a `pause` follows each. Before a stroke, this waits until its place is on the
// screen. Before a tap, it waits until there is something to tap.
void followHint(Player& player, double seconds, double pause);
