#pragma once

#include "engine/core/PropertyList.h"
#include "engine/core/Vector2.h"

#include <memory>
#include <string>

namespace Fluvo {

using Tessaro::Vector2;

class InteractiveObject;

// Creates an object of the kind that a level file names, in upper or lower case. Unknown names give a plain
// object. The kind of a spout also depends on its "SpoutType", which is in the level's properties or in the
// definition. To add a kind, add a row to a table in the source.
std::unique_ptr<InteractiveObject> makeObject(const std::string& kind, const std::string& definition,
                                              const Tessaro::PropertyList& properties, Vector2 position,
                                              Vector2 scale, float angle);

}
