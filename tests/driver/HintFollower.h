#pragma once

class Player;

// Follows the hint of this level as players do: draws one stroke after the other, a little off, each within
// `seconds` and with a `pause` after it. Before a stroke, it only waits until its place can be seen, or until
// the thing that must be tapped is there.
void followHint(Player& player, double seconds, double pause);
