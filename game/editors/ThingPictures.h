#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/core/Vector2.h"

#include <string>

namespace Tessaro {
class Texture;
}

namespace Fluvo {

// A picture that the editors show for things that would otherwise be invisible there.
struct ThingPicture {
    Tessaro::SharedPtr<Tessaro::Texture> texture;   // null: the thing needs none
    Tessaro::Vector2 size;                          // in cells

    static ThingPicture of(const std::string& definition);
};

}
