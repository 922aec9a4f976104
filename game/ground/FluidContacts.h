#pragma once

#include "game/ground/Grid.h"

namespace Fluvo {

// Which particles of a fluid are near each other, and what they do to each other.
class FluidContacts {
public:
    explicit FluidContacts(const AABB& bounds) : mBounds(bounds) {}

    void replace(int particle, int by);

private:
    AABB mBounds;
};

}
