#pragma once

#include "engine/core/SharedPtr.h"
#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapLocation.h"

#include <map>

namespace Tessaro {
class IAction;
}

namespace Fluvo {

// Lost things, on the map of the location where they were lost. Each is an outline until the player finds it.
class MapFinds {
public:
    static constexpr int kFirstId = 2401;
    static constexpr int kLastId = 2499;
    static constexpr float kSeconds = 2;   // for each thing that flies to its place

    MapFinds(MapGround& ground, const MapLocation& location) : mGround(ground), mLocation(location) {}

    void build();
    int findThing(int widgetId) const;   // -1: there is none
    // Makes the things that were found since the last visit come out of their levels and fly to their places,
    // one after the other. After this call, they no longer count as new.
    struct Reveal {
        int count = 0;
        Tessaro::SharedPtr<Tessaro::IAction> action;
    };
    Reveal takeReveal();

private:
    struct Thing {
        int id;
        Tessaro::Widget* widget;
        Vector2 place;
        const LevelPlacementRecord* level;
    };
    bool _isNew(const Thing& thing) const;

    MapGround& mGround;
    const MapLocation& mLocation;
    std::map<int, Thing> mThings;   // by widget id
};

}
