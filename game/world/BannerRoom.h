#pragma once

namespace Fluvo {

class World;

// Returns how much room a level leaves below it for a banner, in world units. 0: there is no banner, or the
// screen isn't high enough for both.
float getBannerRoom(World& world);

}
