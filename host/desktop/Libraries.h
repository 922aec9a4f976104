#pragma once

#include <string>

namespace Host {

// Loads all libraries that a library beside the program needs, one at a time. While a library is loading,
// other threads can't load any, and the OpenGL driver may need one while it draws. So the driver waits
// for one library at most, not for a hundred. This takes a while: call it on a background thread.
void loadNeedsOf(const std::string& library);

}
