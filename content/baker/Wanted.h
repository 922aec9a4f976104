#pragma once

#include <set>
#include <string>

namespace Baker {

// Files and sounds that the game's code and data ask for, but that the bundle lacks: "game/A.cpp:
// /Fluvo/...". `sources` is the folder with engine/ and game/, `content` is the baked folder, and `files` are
// those in it.
std::set<std::string> findMissing(const std::string& sources, const std::string& content,
                                  const std::set<std::string>& files);

}
