#pragma once

#include <istream>
#include <string>

class Player;

// Plays the lines of a script; "#" begins a comment where a word could begin, unless a number follows it.
// Answers false, with a message on the standard error, at the first line that fails.
bool playScript(Player& player, std::istream& script, const std::string& name);
