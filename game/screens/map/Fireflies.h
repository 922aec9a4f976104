#pragma once

namespace Fluvo {

class MapGround;

void addFireflies(MapGround& ground);   // by night, all over the map

}
