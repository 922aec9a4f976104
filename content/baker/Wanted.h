#pragma once

#include <set>
#include <string>

namespace Baker {

// What the game's code, layouts and sprites ask for and the bundle lacks: "/Fluvo/...", and the numbers of
// sounds. `sources` is the folder that holds engine/ and game/, `content` the baked one, `files` what lies in
// it.
std::set<std::string> findMissing(const std::string& sources, const std::string& content,
                                  const std::set<std::string>& files);

}
