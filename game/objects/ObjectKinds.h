#pragma once

#include "engine/core/Vector2.h"

#include <memory>
#include <string>

namespace Fluvo {

using Tessaro::Vector2;

class InteractiveObject;

// A fresh thing of the kind that a level's file names, in any letters; a plain one for names that nobody
// knows. To add a kind is to add a row to the source.
std::unique_ptr<InteractiveObject> makeObject(const std::string& kind, Vector2 position, Vector2 scale,
                                              float angle);

}
