#pragma once

#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapLocation.h"

namespace Tessaro {
class Widget_Animation;
}

namespace Fluvo {

// The strange duck under its towel, on the rim of a level's basin.
class MapStrangeDuck {
public:
    static constexpr int kDuck = 6460;   // its widget's id
    enum Mood { Absent, Sits, Arrives, ArrivesFirst, Leaves };

    MapStrangeDuck(MapGround& ground, const MapLocation& location) : mGround(ground), mLocation(location) {}

    Mood build();   // if a new duck is due, this also chooses its level
    Vector2 getPlace() const { return mPlace; }
    void enter(Mood how);   // plays the animation in which the duck appears
    void leave();           // plays the animation in which the duck disappears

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
