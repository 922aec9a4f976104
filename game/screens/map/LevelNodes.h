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
// player has come. A tray below each basin shows the ducks that were won there. The next level is red or, if
// all are won, the sign to the next location.
class LevelNodes {
public:
    static constexpr int kFirstId = 7100;
    static constexpr int kIdsPerNode = 5;
    static constexpr int kLastId = 7999;
    static constexpr int kFirstWater = 6500;   // the waters' ids are in the order of the levels
    static constexpr int kWaterLayer = 6;

    LevelNodes(MapGround& ground, const MapLocation& location) : mGround(ground), mLocation(location) {}

    void build();
    void refresh();   // call it when the progress has changed

    // Finds a level by the id of its basin, or of a part of the basin. Null: there is none.
    const LevelPlacementRecord* findLevel(int widgetId) const;
    int findNode(const std::string& levelID) const;   // id of the level's basin; -1: there is none

    // Newly opened levels look as before until they are revealed, although their progress already says that
    // the player has seen them.
    const LevelPlacementRecord* getNewest() const { return mNewest; }   // null: there is none
    void startWater();
    SharedPtr<Tessaro::IAction> takeReveal();   // null: there is nothing to reveal

private:
    enum Look { kLocked, kOpen, kLeftOut, kWon, kAsleep };
    struct Node {
        const LevelPlacementRecord* level;
        Tessaro::Widget_PushButton* basin;
        MapPathObject* water;   // the water that leads to this level; null: there is none
        bool isNew = false;
    };

    Look _lookOf(const Node& node) const;
    void _show(const Node& node);
    void _markSign();

    MapGround& mGround;
    const MapLocation& mLocation;
    std::map<int, Node> mNodes;   // by the id of their basin
    const LevelPlacementRecord* mNewest = nullptr;
};

}
