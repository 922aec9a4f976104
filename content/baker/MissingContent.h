#pragma once

#include <set>
#include <string>

namespace Baker {

// Finds files and sounds that the game's code or data mentions, but that the bundle lacks. An entry also says
// where, as in "game/A.cpp: /Fluvo/...". `sources` is the folder with engine/ and game/, `content` is the
// baked folder, and `files` lists the files in it.
std::set<std::string> findMissing(const std::string& sources, const std::string& content,
                                  const std::set<std::string>& files);

}
