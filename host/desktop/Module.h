#pragma once

#include <string>

namespace Host {

// A function of a library that lies beside the program and is loaded when it is first wanted. Null, with a
// line on the standard error, where it is missing. It stays until the game ends.
void* findInModule(const std::string& module, const char* function);

}
