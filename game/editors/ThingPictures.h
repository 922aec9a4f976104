#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/core/Vector2.h"

#include <string>

namespace Tessaro {
class Texture;
}

namespace Fluvo {

// A picture that only the editors show: of things that show nothing by themselves, because they are laid
// along a path, grow, or only let something out.
struct ThingPicture {
    Tessaro::SharedPtr<Tessaro::Texture> texture;   // null: the thing has none
    Tessaro::Vector2 size;                          // in cells

    static ThingPicture of(const std::string& definition);
};

}
