#pragma once

#include "engine/core/SharedPtr.h"
#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapLocation.h"

#include <map>

namespace Tessaro {
class IAction;
}

namespace Fluvo {

// Lost things have their places on the map of the location where they were lost: as a shape until somebody
// finds them.
class MapFinds {
public:
    static constexpr int kFirstId = 2401;
    static constexpr int kLastId = 2499;
    static constexpr float kSeconds = 2;    // for each that flies there
    static constexpr int kArrives = 1254;   // the message when it is there

    MapFinds(MapGround& ground, const MapLocation& location) : mGround(ground), mLocation(location) {}

    void build();
    int findThing(int widgetId) const;   // -1 when there is none
    // Those that were found since the last visit come out of their levels and fly to their places, one after
    // the other. They count as shown from now on.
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
    std::map<int, Thing> mThings;   // by their widgets
};

}
