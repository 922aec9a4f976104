#pragma once

#include "engine/core/Vector2.h"
#include "game/objects/ObjectType.h"

#include <memory>
#include <string>

namespace Fluvo {

using Tessaro::Vector2;

class InteractiveObject;

// A kind of thing as level files name it, in small letters. To add one is to add a row.
struct ObjectKind {
    const char* name;
    ObjectType type;
    std::unique_ptr<InteractiveObject> (*make)(Vector2 position, Vector2 scale, float angle);

    // The plain kind for names that nobody knows.
    static const ObjectKind& named(const std::string& name);
};

}
