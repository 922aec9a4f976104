#pragma once

#include "engine/core/Message.h"

namespace Tessaro {
class ActionTimeline;
class Widget;
class WidgetManager;
}

namespace Fluvo {

// Three friends to tap, in the order of the small pictures of them in the layout, be they three or five. Who
// gets it right is asked once more, and then his progress is gone. So nobody begins anew by accident.
class ResetLock : Tessaro::MessageReceiver {
public:
    struct Panel {
        int firstButton;   // with the next two; each has its friend's picture on it
        int firstMark;     // whom to tap, one after the other; each shows once that was done
    };
    ResetLock(Tessaro::WidgetManager& widgets, Tessaro::ActionTimeline& timeline, Panel panel);

    void restart();           // from the first tap
    bool tap(int widgetId);   // false when it is none of the three
    bool hasBegun() const { return mHasBegun; }

private:
    bool messageRx(Tessaro::Message& message) override;
    void _showMarks();
    Tessaro::Widget* _mark(int index) const;   // null behind the last

    Tessaro::WidgetManager& mWidgets;
    Tessaro::ActionTimeline& mTimeline;
    const Panel mPanel;
    int mRightTaps = 0;
    bool mHasBegun = false;
};

}
