#pragma once

#include "engine/core/Message.h"

#include <string>

namespace Tessaro {
class ActionTimeline;
class WidgetManager;
}

namespace Fluvo {

// Shows the player's friends above the results. Each friend has a tray with the ducks that they have won in
// the same level. Without friends, there is no panel.
class FriendsPanel : Tessaro::MessageReceiver {
public:
    FriendsPanel(Tessaro::WidgetManager& widgets, Tessaro::ActionTimeline& timeline)
        : MessageReceiver(Tessaro::kGameMessages), mWidgets(widgets), mTimeline(timeline) {}

    // `ducks`: how many can be won in the level. `seconds`: until the first friend appears. False: there is
    // no panel.
    bool build(const std::string& levelID, int ducks, float seconds);

private:
    bool messageRx(Tessaro::Message& message) override;
    void _ask() const;
    bool _open();
    void _addTrays(int count);
    void _fill(const Tessaro::PropertyList& list);
    void _fillTray(int id, const Tessaro::PropertyList& list, const std::string& place);

    Tessaro::WidgetManager& mWidgets;
    Tessaro::ActionTimeline& mTimeline;
    std::string mField;   // name of the value that holds the friends' ducks in this level
    int mDucks = 0;       // number of ducks that can be won in this level
    float mSeconds = 0;   // until the first friend appears
    int mTrays = 0;
    bool mIsOpen = false;
};

}
