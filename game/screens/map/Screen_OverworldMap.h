#pragma once

#include "engine/core/Message.h"
#include "game/screens/map/MapLocation.h"
#include "game/ui/WidgetScreen.h"

#include <memory>
#include <vector>

namespace Tessaro {
class Widget_PushButton;
}

namespace Fluvo {

class MapPathObject;

// All places on one map, and the water from one to the next. An open place leads to its map, a locked one
// tells what its gate still wants.
class Screen_OverworldMap final : public WidgetScreen, Tessaro::MessageReceiver {
public:
    explicit Screen_OverworldMap(int screenId);
    ~Screen_OverworldMap() override;

    void enter() override;
    void startMusic() override;
    void update(bool isTop, float dt) override;
    void back() override;

private:
    struct Parts;
    struct Place {
        const LocationContent::Place* record;
        Widget* picture = nullptr;
        Tessaro::Widget_PushButton* button = nullptr;
        Widget* veil =
            nullptr;   // the place as it looks while it is locked; null when there is no such picture
        Widget* gate = nullptr;
        MapPathObject* water = nullptr;
        bool isOpen = false;
    };

    void _addPlace(const LocationContent::Place& record);
    void _placeFriend();
    void _showNext();   // up to the next place; what comes later is still in the soil
    void _open(Place& place);
    void _press(const Place& place);
    void buttonPressed(int id) override;
    bool messageRx(Tessaro::Message& message) override;

    MapLocation mMap;   // no location, but drawn as one
    std::unique_ptr<Parts> mParts;
    std::vector<Place> mPlaces;
    bool mIsLeaving = false;
};

}
