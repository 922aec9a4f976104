#pragma once

#include "engine/core/Message.h"

namespace Tessaro {
class ActionTimeline;
class Widget;
class WidgetManager;
}

namespace Fluvo {

// Prevents players from deleting their progress by accident. Small pictures in the layout show a sequence of
// friends. Players must tap the friends' buttons in this order, and then confirm.
class ResetLock : Tessaro::MessageReceiver {
public:
    struct Panel {
        int firstButton;   // id of the first of three buttons, each with a friend's picture
        int firstMark;     // id of the first bright picture; each right tap shows one more
    };
    ResetLock(Tessaro::WidgetManager& widgets, Tessaro::ActionTimeline& timeline, Panel panel);

    void restart();           // starts again with the first tap
    bool tap(int widgetId);   // false: `widgetId` is none of the buttons
    bool hasReset() const { return mHasReset; }

private:
    bool messageRx(Tessaro::Message& message) override;
    void _showMarks();
    Tessaro::Widget* _mark(int index) const;   // null after the last one

    Tessaro::WidgetManager& mWidgets;
    Tessaro::ActionTimeline& mTimeline;
    const Panel mPanel;
    int mRightTaps = 0;
    bool mHasReset = false;
};

}
