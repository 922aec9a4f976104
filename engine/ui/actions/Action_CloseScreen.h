#pragma once

#include "engine/actions/IAction.h"
#include "engine/core/PropertyList.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"

#include <utility>

namespace Tessaro {

// Asks the screen, once it is on top, whether it is to be closed; it hears the attributes, like to="Map".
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
