#pragma once

#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapLocation.h"

#include <utility>
#include <vector>

namespace Tessaro {
class Widget_Animation;
}

namespace Fluvo {

// The scenery of a map: the background, signs, animated pictures and friends.
class Decorations {
public:
    static constexpr int kPreviousLocation = 3700;
    static constexpr int kNextLocation = 3701;
    static constexpr int kAllLocations = 3702;   // the sign to the map of all locations

    Decorations(MapGround& ground, const MapLocation& location) : mGround(ground), mLocation(location) {}

    void build();
    void update(float dt);
    void touched(const Tessaro::Widget& widget);   // if the widget is a friend, it plays its next animation

    struct Shown {
        const char* section;   // name of a section in the location's file
        std::size_t entry;     // index in this section
        Tessaro::Widget* widget;
    };
    // For the editor: which widget shows which entry of the file.
    const std::vector<Shown>& getShown() const { return mShown; }

private:
    struct Friend {
        const LocationContent::Armature* record;
        Tessaro::Widget_Animation* widget;
        std::size_t next = 0;   // index of its next animation
        float wait = 0;         // seconds until the friend moves by itself
        bool isMoving = false;
    };

    void _addBackgrounds();
    void _addPictures();
    void _showMoonOn(Tessaro::Widget& sign);
    void _addFlipBooks();
    void _addFriends();
    void _rest(Friend& resting);
    void _move(Friend& one);

    MapGround& mGround;
    const MapLocation& mLocation;
    std::vector<Friend> mFriends;
    std::vector<Shown> mShown;
    std::vector<std::pair<Tessaro::Widget*, Vector2>> mDrifting;   // with their speed, in pixels per second
};

}
