#pragma once

#include <set>
#include <string>

namespace Baker {

// What the game's code and data ask for and the bundle lacks: "game/A.cpp: /Fluvo/...", also the numbers of
// sounds. `sources` is the folder that holds engine/ and game/, `content` the baked one, and `files` are
// those in it.
std::set<std::string> findMissing(const std::string& sources, const std::string& content,
                                  const std::set<std::string>& files);

}
