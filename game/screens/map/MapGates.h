#pragma once

#include "engine/core/SharedPtr.h"
#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapLocation.h"

#include <map>
#include <string>

namespace Tessaro {
class IAction;
}

namespace Fluvo {

class Gate;

// The doors across the water of a location, and the door to the next location. Each shows how many ducks the
// player needs to open it, and disappears once the player has seen it open.
class MapGates {
public:
    static constexpr int kFirstId = 408;
    static constexpr int kIdsPerGate = 8;
    static constexpr int kLastId = 499;

    MapGates(MapGround& ground, const MapLocation& location) : mGround(ground), mLocation(location) {}

    void build();
    Gate* findGate(int widgetId) const;   // by the id of its door or a part of it; null: none
    bool hasDoorOf(int gateId) const;

    // Returns a gate that is open, but hasn't been shown opening yet, or null. If the level before the gate
    // has been won, this also unlocks the level behind it.
    const Gate* findOpened() const;
    Vector2 placeOf(const Gate& gate) const;
    // Makes the animation in which a duck flies to the gate and the door disappears.
    Tessaro::SharedPtr<Tessaro::IAction> makeOpening(const Gate& gate);

private:
    void _showSign(bool isDoorGone) const;

    MapGround& mGround;
    const MapLocation& mLocation;
    std::map<int, int> mGateIds;   // by the id of their door; not pointers, since the gates may be reloaded
};

}
