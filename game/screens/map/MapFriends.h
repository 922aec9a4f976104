#pragma once

#include "engine/core/AABB.h"
#include "engine/core/Message.h"
#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapLocation.h"

#include <vector>

namespace Fluvo {

// Shows the player's friends. Beside the furthest level that a friend has won, a tray shows the friend's duck
// and name. It is placed where it covers the least. Trays beside the signs to the neighbouring locations show
// how many friends are in earlier and later locations.
class MapFriends : Tessaro::MessageReceiver {
public:
    MapFriends(MapGround& ground, const MapLocation& location)
        : MessageReceiver(Tessaro::kGameMessages), mGround(ground), mLocation(location) {}

    void build();

private:
    bool messageRx(Tessaro::Message& message) override;
    void _refresh();
    Tessaro::Widget* _addTray(int original, int id, Vector2 place);
    void _showAtLevel(int id, const LevelPlacementRecord& level);
    std::vector<Tessaro::AABB> _findOthers() const;
    Vector2 _findRoom(const LevelPlacementRecord& level, const Tessaro::AABB& tray) const;
    struct Count;
    void _showCount(const Count& count, int friends);

    MapGround& mGround;
    const MapLocation& mLocation;
    std::vector<Tessaro::AABB> mTaken;   // areas that a tray shouldn't cover
    bool mIsBuilt = false;
    bool mHasLayout = false;   // the layout is only loaded if there are friends
};

}
