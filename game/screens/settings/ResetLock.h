#pragma once

#include "engine/core/Message.h"

#include <vector>

namespace Tessaro {
class ActionTimeline;
class WidgetManager;
}

namespace Fluvo {

// Three friends to tap, in the order in which four small pictures of them show. Who gets it right is asked
// once more, and then his progress is gone. So nobody begins anew by accident.
class ResetLock : Tessaro::MessageReceiver {
public:
    struct Panel {
        int firstButton;          // in the layout, with the next two
        int firstMark;            // one for each tap of the order; it shows while that tap was right
        std::vector<int> order;   // 0 to 2
    };
    ResetLock(Tessaro::WidgetManager& widgets, Tessaro::ActionTimeline& timeline, Panel panel);

    void restart();           // from the first tap
    bool tap(int widgetId);   // false when it is none of the three
    bool hasBegun() const { return mHasBegun; }

private:
    bool messageRx(Tessaro::Message& message) override;
    void _showMarks();

    Tessaro::WidgetManager& mWidgets;
    Tessaro::ActionTimeline& mTimeline;
    const Panel mPanel;
    std::size_t mRightTaps = 0;
    bool mHasBegun = false;
};

}
