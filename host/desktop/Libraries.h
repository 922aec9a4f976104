#pragma once

#include <string>

namespace Host {

// Loads everything that a library beside the program needs, one library at a time. Meanwhile, all other
// threads that want to load one have to wait. OpenGL is among them, whenever it draws something in a new way.
// Here it waits for one library, not for a hundred. This takes a while, so call it on a thread.
void loadNeedsOf(const std::string& library);

}
