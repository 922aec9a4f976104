#pragma once

#include "engine/core/Message.h"

#include <string>

namespace Tessaro {
class ActionTimeline;
class WidgetManager;
}

namespace Fluvo {

// Above the towel of the results the player's friends sit in their trays, each beside the ducks that he has
// won in the same level. Without friends there is neither tray nor room for it.
class FriendsPanel : Tessaro::MessageReceiver {
public:
    FriendsPanel(Tessaro::WidgetManager& widgets, Tessaro::ActionTimeline& timeline)
        : MessageReceiver(Tessaro::kGameMessages), mWidgets(widgets), mTimeline(timeline) {}

    // The friends come in after so many seconds. False when nobody comes.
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
    std::string mField;   // of the friends' cards, for this level
    int mDucks = 0;       // that one can win in it
    float mSeconds = 0;   // until the first one comes in
    int mTrays = 0;
    bool mIsOpen = false;
};

}
