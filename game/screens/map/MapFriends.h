#pragma once

#include "engine/core/Message.h"
#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapLocation.h"

namespace Fluvo {

// The player's friends: above the furthest level that a friend has won lies a tray with his duck and his
// name. Beside the signs stands how many are in the places beyond, and in those before.
class MapFriends : Tessaro::MessageReceiver {
public:
    MapFriends(MapGround& ground, const MapLocation& location)
        : MessageReceiver(Tessaro::kGameMessages), mGround(ground), mLocation(location) {}

    void build();

private:
    bool messageRx(Tessaro::Message& message) override;
    void _refresh();
    void _showAtLevel(int id, const LevelPlacementRecord& level);
    struct Count;
    void _showCount(const Count& count, int friends);

    MapGround& mGround;
    const MapLocation& mLocation;
    bool mIsBuilt = false;
    bool mHasLayout = false;   // once there are friends
};

}
