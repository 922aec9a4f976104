#pragma once

#include "engine/core/SharedPtr.h"

namespace Tessaro {
class IAction;
}

namespace Fluvo {

class MapGround;
struct MapLocation;

// Makes the ducks that were won since the last visit fly from their levels to the counter, one after another.
// After this call, they no longer count as new. Null: there are no new ducks.
Tessaro::SharedPtr<Tessaro::IAction> makeDuckFlights(MapGround& ground, const MapLocation& location);

}
