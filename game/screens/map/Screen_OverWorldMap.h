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

// Shows all locations on one map, with the water between them. A tap on an open location opens its map. A tap
// on a locked one shows what its gate still needs.
class Screen_OverWorldMap final : public WidgetScreen, Tessaro::MessageReceiver {
public:
    explicit Screen_OverWorldMap(int screenId);
    ~Screen_OverWorldMap() override;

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
        Widget* veil = nullptr;   // covers a locked place; null: there is no picture
        Widget* gate = nullptr;
        MapPathObject* water = nullptr;
        bool isOpen = false;
    };

    void _addPlace(const LocationContent::Place& record);
    void _placeFriend();
    void _showNext();   // shows all places up to the first locked one
    void _open(Place& place);
    void _press(const Place& place);
    void buttonPressed(int id) override;
    bool messageRx(Tessaro::Message& message) override;

    MapLocation mMap;   // not a location, but drawn like one
    std::unique_ptr<Parts> mParts;
    std::vector<Place> mPlaces;
    bool mIsLeaving = false;
};

}
