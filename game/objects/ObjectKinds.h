#pragma once

#include "engine/core/Vector2.h"

#include <memory>
#include <string>

namespace Fluvo {

using Tessaro::Vector2;

class InteractiveObject;

// Creates an object of the kind that a level file names, in upper or lower case. Unknown names give a plain
// object. To add a kind, add a row to the table in the source.
std::unique_ptr<InteractiveObject> makeObject(const std::string& kind, Vector2 position, Vector2 scale,
                                              float angle);

}
