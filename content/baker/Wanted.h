#pragma once

#include <set>
#include <string>

namespace Baker {

// The files and sounds that the game's code and data name, but that the bundle lacks, as "game/A.cpp:
// /Fluvo/...". `sources` is the folder with engine/ and game/, `content` is the baked folder, and `files`
// lists the files in it.
std::set<std::string> findMissing(const std::string& sources, const std::string& content,
                                  const std::set<std::string>& files);

}
