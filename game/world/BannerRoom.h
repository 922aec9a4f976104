#pragma once

namespace Fluvo {

class World;

// World units that a level leaves free below it for a banner, where the screen is high enough for both; 0
// when none comes.
float getBannerRoom(World& world);

}
