#pragma once

#include "engine/actions/IAction.h"
#include "engine/ui/PopupControl.h"
#include "engine/ui/Widget.h"

#include <utility>

namespace Tessaro {

// Opens a popup's frame around its background widget. Finishes when the frame is open. Does nothing on a
// screen without a frame.
class Action_ShowPopup : public IAction {
public:
    Action_ShowPopup(PopupControl* popup, Widget& backgroundWidget,
                     std::vector<LivePtr<Widget>> widgetsToTransition, float duration, bool withCloseButton,
                     Vector2 margin)
        : mPopup(popup), mBackground(&backgroundWidget), mWidgets(std::move(widgetsToTransition)),
          mDuration(duration), mWithCloseButton(withCloseButton), mMargin(margin) {}

protected:
    void start(float) override {
        if (mPopup && mBackground)
            mPopup->showFrame(*mBackground.get(), mWidgets, mMargin, mWithCloseButton, mDuration);
    }
    bool step(float) override { return !mPopup || !mPopup->isOpening(); }

private:
    PopupControl* mPopup;
    LivePtr<Widget> mBackground;
    std::vector<LivePtr<Widget>> mWidgets;
    float mDuration;
    bool mWithCloseButton;
    Vector2 mMargin;
};

}
