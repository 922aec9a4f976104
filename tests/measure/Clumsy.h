#pragma once

#include <cstdint>
#include <string>
#include <vector>

// The lines of a plan, with every point a little off.
std::vector<std::string> clumsy(const std::vector<std::string>& lines, std::uint64_t seed);
