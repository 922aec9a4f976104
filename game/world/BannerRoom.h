#pragma once

namespace Fluvo {

class World;

// Returns the height of the free space below the level for a banner, in world units. 0: there is no banner,
// or the screen isn't high enough for both.
float getBannerRoom(World& world);

}
