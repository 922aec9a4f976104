#pragma once

#include "engine/actions/IAction.h"
#include "engine/core/PropertyList.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"

#include <utility>

namespace Tessaro {

// When the screen is on top, asks it whether it may be closed, and closes it. The screen gets the element's
// attributes, such as to="Map".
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
