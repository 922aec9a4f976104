#pragma once

#include "engine/actions/IAction.h"
#include "engine/actions/NamedActionPlayer.h"

#include <utility>

namespace Tessaro {

// Stops a trigger's endless actions: at once, or with `waitForLoop` at the end of their current loop.
class Action_StopTrigger : public IAction {
public:
    Action_StopTrigger(NamedActionPlayer& player, std::string trigger, bool waitForLoop)
        : mPlayer(player), mTrigger(std::move(trigger)), mWaitForLoop(waitForLoop) {}

protected:
    bool step(float) override {
        mPlayer.postNotification(mTrigger, mWaitForLoop);
        return true;
    }

private:
    NamedActionPlayer& mPlayer;
    std::string mTrigger;
    bool mWaitForLoop;
};

}
