#pragma once

class Player;

// What players do who paid for the hint of this level: one stroke after the other, a little off, each so long
// and with such a pause after it. They wait only until the level shows a stroke, or has what is to be tapped.
void followHint(Player& player, double seconds, double pause);
