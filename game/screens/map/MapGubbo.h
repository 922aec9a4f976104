#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/core/Vector2.h"

namespace Tessaro {
class IAction;
class Widget;
}

namespace Fluvo {

class MapGround;
struct LevelPlacementRecord;
struct MapLocation;

// Gubbo waits in a burrow beside the next level, with the duck that the player has chosen.
class MapGubbo {
public:
    static constexpr int kBurrow = 1510;
    static constexpr int kDuck = 1500;

    MapGubbo(MapGround& ground, const MapLocation& location) : mGround(ground), mLocation(location) {}

    void waitAt(const LevelPlacementRecord& level);
    void showDuck();
    // Makes the animation in which Gubbo's burrow closes and opens again beside the level. Null: he is
    // already there.
    Tessaro::SharedPtr<Tessaro::IAction> makeWayTo(const LevelPlacementRecord& level);

private:
    Tessaro::Vector2 _placeAt(const LevelPlacementRecord& level) const;

    MapGround& mGround;
    const MapLocation& mLocation;
    Tessaro::Widget* mGubbo = nullptr;
};

}
