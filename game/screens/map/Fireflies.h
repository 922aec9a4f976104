#pragma once

namespace Fluvo {

class MapGround;

void addFireflies(MapGround& ground);   // all over the map, at night

}
