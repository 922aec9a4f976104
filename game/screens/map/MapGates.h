#pragma once

#include "engine/core/SharedPtr.h"
#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapLocation.h"

#include <map>

namespace Tessaro {
class IAction;
}

namespace Fluvo {

class Gate;

// The doors across the water of a location, and the one to the next location. Each says how many ducks open
// it, and is gone once the player has seen it open.
class MapGates {
public:
    static constexpr int kFirstId = 408;
    static constexpr int kIdsPerGate = 8;
    static constexpr int kLastId = 499;

    MapGates(MapGround& ground, const MapLocation& location) : mGround(ground), mLocation(location) {}

    void build();
    Gate* findGate(int widgetId) const;   // by its door or a part of it; null when there is none
    bool hasDoorOf(int gateId) const;

    // A gate that is open and was never seen so. The level behind it opens when the one before it is won.
    // Null when there is none; each is told once.
    Gate* takeOpened();
    Vector2 placeOf(const Gate& gate) const;
    // Ducks fly there, and it swings open.
    Tessaro::SharedPtr<Tessaro::IAction> makeOpening(const Gate& gate);

private:
    void _showSign(const Gate& gate, bool isDoorGone) const;

    MapGround& mGround;
    const MapLocation& mLocation;
    std::map<int, int> mGateIds;   // by the id of their door; the registry may be built anew
};

}
