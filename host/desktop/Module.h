#pragma once

#include <string>

namespace Host {

// Finds a function of a library beside the program. The library is loaded with the first call, and stays
// until the game ends. If it is missing, this logs a line and returns null.
void* findInModule(const std::string& module, const char* function);

}
