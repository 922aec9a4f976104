#pragma once

#include "engine/actions/ActionContainer.h"
#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapLocation.h"
#include "game/screens/map/MapPathObject.h"

#include <map>
#include <string>

namespace Tessaro {
class Widget_PushButton;
}

namespace Fluvo {

// The basins on the map, one for each level, and the water that runs from one to the next as far as the
// player has come. Ducks won lie on a tray below their basin.
class LevelNodes {
public:
    static constexpr int kFirstId = 7100;
    static constexpr int kIdsPerNode = 5;
    static constexpr int kLastId = 7999;
    static constexpr int kFirstWater = 6500;   // in the order of the location's paths
    static constexpr int kWaterLayer = 6;

    LevelNodes(MapGround& ground, const MapLocation& location) : mGround(ground), mLocation(location) {}

    void build();
    void refresh();   // as the progress says now

    // The level whose basin, or a part of it, has this id; null when there is none.
    const LevelPlacementRecord* findLevel(int widgetId) const;
    int findNode(const std::string& levelID) const;   // -1 when it has none

    // Levels that the player hasn't seen open look locked until they are revealed, though they count as seen
    // already.
    const LevelPlacementRecord* getNewest() const { return mNewest; }   // null when there is none
    void startWater();
    SharedPtr<Tessaro::IAction> takeReveal();   // null when there is none

private:
    enum Look { kLocked, kOpen, kWon, kAsleep };
    struct Node {
        const LevelPlacementRecord* level;
        Tessaro::Widget_PushButton* basin;
        MapPathObject* water;   // that leads here; null when the location has none
        bool isNew = false;
    };

    Look _lookOf(const LevelPlacementRecord& level) const;
    void _show(const Node& node, Look look);

    MapGround& mGround;
    const MapLocation& mLocation;
    std::map<int, Node> mNodes;   // by the id of their basin
    const LevelPlacementRecord* mNewest = nullptr;
};

}
