#pragma once

#include "engine/core/PropertyList.h"

#include <string>
#include <vector>

namespace Fluvo {

// "Button", 2 -> "Button2"
std::string numbered(const char* key, int number);

// These read lists such as "3 5 8" and "fly sit".
std::vector<std::string> readWords(const Tessaro::PropertyList& properties, const char* key);
std::vector<int> readNumbers(const Tessaro::PropertyList& properties, const char* key);

}
