#pragma once

#include "engine/core/AABB.h"
#include "engine/core/Message.h"
#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapLocation.h"

#include <vector>

namespace Fluvo {

// The player's friends. Beside the furthest level that a friend has won, a tray shows their duck and name,
// placed where it covers the least. Beside the signs to the neighbours is the number of friends in later and
// earlier locations.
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
    std::vector<Tessaro::AABB> mTaken;   // areas that a tray shouldn't cover
    bool mIsBuilt = false;
    bool mHasLayout = false;   // it is loaded once there are friends
};

}
