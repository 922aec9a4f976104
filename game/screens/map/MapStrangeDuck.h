#pragma once

#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapLocation.h"

namespace Tessaro {
class Widget_Animation;
}

namespace Fluvo {

// The strange duck under its towel, on the rim of a level.
class MapStrangeDuck {
public:
    static constexpr int kDuck = 6460;   // its widget
    enum Mood { Absent, Sits, Arrives, ArrivesFirst, Leaves };

    MapStrangeDuck(MapGround& ground, const MapLocation& location) : mGround(ground), mLocation(location) {}

    Mood build();   // when a new one is due, it has come now
    Vector2 getPlace() const { return mPlace; }
    void enter(Mood how);   // out of the water
    void leave();           // it throws off the towel

private:
    bool _choose() const;
    std::vector<std::string> _findFirst() const;
    std::vector<std::string> _findNearby() const;
    std::vector<std::string> _findAny() const;

    MapGround& mGround;
    const MapLocation& mLocation;
    Tessaro::Widget_Animation* mDuck = nullptr;
    Vector2 mPlace;
};

}
