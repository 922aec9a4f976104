#pragma once

#include <cstdint>
#include <string>
#include <vector>

// Returns a plan's commands, with every point of their strokes a little off.
std::vector<std::string> clumsy(const std::vector<std::string>& lines, std::uint64_t seed);
