#pragma once

#include "engine/core/AABB.h"
#include "engine/core/Message.h"
#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapLocation.h"

#include <vector>

namespace Fluvo {

// The player's friends: beside the furthest level that a friend has won lies a tray with his duck and his
// name, where it hides nothing. Beside the signs stands how many are in the places beyond, and in those
// before.
class MapFriends : Tessaro::MessageReceiver {
public:
    MapFriends(MapGround& ground, const MapLocation& location)
        : MessageReceiver(Tessaro::kGameMessages), mGround(ground), mLocation(location) {}

    void build();

private:
    bool messageRx(Tessaro::Message& message) override;
    void _refresh();
    void _showAtLevel(int id, const LevelPlacementRecord& level);
    std::vector<Tessaro::AABB> _findOthers() const;
    Vector2 _findRoom(const LevelPlacementRecord& level, const Tessaro::AABB& tray) const;
    struct Count;
    void _showCount(const Count& count, int friends);

    MapGround& mGround;
    const MapLocation& mLocation;
    std::vector<Tessaro::AABB> mTaken;   // places
    bool mIsBuilt = false;
    bool mHasLayout = false;   // once there are friends
};

}
