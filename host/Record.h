#pragma once

#include <string>
#include <vector>

// What was asked of services that a desktop lacks, one line each: "notices schedule day1 86400". Tests read
// it.
namespace Host::Record {

void add(const std::string& line);
const std::vector<std::string>& lines();   // the newest thousand at least
void clear();

}
