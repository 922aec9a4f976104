#pragma once

#include "engine/core/Message.h"

namespace Tessaro {
class ActionTimeline;
class Widget;
class WidgetManager;
}

namespace Fluvo {

// Prevents players from deleting their progress by accident. They must tap three friends in the order of the
// small pictures in the layout, which may be more than three, and then confirm.
class ResetLock : Tessaro::MessageReceiver {
public:
    struct Panel {
        int firstButton;   // the next two ids are buttons, too; each has a friend's picture on it
        int firstMark;     // small pictures in the order of the taps; each appears after the right tap
    };
    ResetLock(Tessaro::WidgetManager& widgets, Tessaro::ActionTimeline& timeline, Panel panel);

    void restart();           // starts again with the first tap
    bool tap(int widgetId);   // false: it is none of the buttons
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
