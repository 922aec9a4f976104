#pragma once

#include "engine/core/SharedPtr.h"

namespace Tessaro {
class IAction;
}

namespace Fluvo {

class MapGround;
struct MapLocation;

// The ducks won since the last visit fly from their levels to the counter, one after another. From now on
// they count as shown. Null: there are none.
Tessaro::SharedPtr<Tessaro::IAction> makeDuckFlights(MapGround& ground, const MapLocation& location);

}
