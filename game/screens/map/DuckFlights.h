#pragma once

#include "engine/core/SharedPtr.h"

namespace Tessaro {
class IAction;
}

namespace Fluvo {

class MapGround;
struct MapLocation;

// The ducks won since the last visit fly from their levels to the counter, one after another. They count as
// flown from now on. Null when there are none.
Tessaro::SharedPtr<Tessaro::IAction> makeDuckFlights(MapGround& ground, const MapLocation& location);

}
