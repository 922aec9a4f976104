/*
 * Hides a popup frame in three phases spread over calls of step(): wait for the screen, start
 * hiding once, then wait for the frame to close.
 */
#pragma once

#include "engine/actions/IAction.h"
#include "engine/ui/PopupControl.h"
#include "engine/ui/ScreenManager.h"

#include <utility>

namespace Tessaro {

// Closes a popup's frame as soon as its screen is on top. Finishes when the frame is gone.
class Action_HidePopup : public IAction {
public:
    Action_HidePopup(PopupControl* popup, GameScreen& screen, float duration,
                     std::vector<LivePtr<Widget>> widgetsToTransition)
        : mPopup(popup), mScreen(screen), mDuration(duration), mWidgets(std::move(widgetsToTransition)) {}

protected:
    bool step(float) override {
        // Without a popup there is nothing to wait for, so the action ends at once.
        if (!mPopup)
            return true;
        if (!mHiding && ScreenManager::peekTop() != &mScreen)
            return false;
        // exchange() sets the flag and starts the hiding only once. From then on, it no longer
        // matters whether the screen is on top.
        if (!std::exchange(mHiding, true))
            mPopup->hideFrame(mWidgets, mDuration);
        return !mPopup->isClosing();
    }

private:
    PopupControl* mPopup;
    GameScreen& mScreen;
    float mDuration;
    std::vector<LivePtr<Widget>> mWidgets;
    bool mHiding = false;
};

}
