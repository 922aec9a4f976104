#pragma once

#include <string>
#include <vector>

// A list of what the game has asked of the system and of services that a desktop lacks, with lines such as
// "notices schedule day1 86400". Tests read it.
namespace Host::Record {

void add(const std::string& line);
const std::vector<std::string>& lines();   // at least the latest thousand
void clear();

}
