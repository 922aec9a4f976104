#pragma once

#include <string>

namespace Host {

// Loads what a library beside the program needs, one after the other. The system loads one thing at a time,
// and others wait for it: OpenGL, too, whenever something is drawn in a new way. Now they wait for one
// library, not for a hundred. For a thread: it takes a while.
void loadNeedsOf(const std::string& library);

}
