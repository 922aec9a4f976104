#pragma once

#include "engine/actions/IAction.h"
#include "engine/core/PropertyList.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"

#include <utility>

namespace Tessaro {

// Waits until the screen is on top, then passes the element's attributes, such as to="Map", to its
// handlePushCommand(). If this returns true, the screen is closed.
class Action_CloseScreen : public IAction {
public:
    Action_CloseScreen(GameScreen& screen, PropertyList properties)
        : mScreen(screen), mProperties(std::move(properties)) {}

protected:
    bool step(float) override {
        if (!mDone && ScreenManager::peekTop() != &mScreen)
            return false;
        if (!std::exchange(mDone, true) && mScreen.handlePushCommand(mProperties))
            ScreenManager::change({.closes = {&mScreen}});
        return true;
    }

private:
    GameScreen& mScreen;
    PropertyList mProperties;
    bool mDone = false;
};

}
