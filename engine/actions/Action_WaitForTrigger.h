#pragma once

#include "engine/actions/IAction.h"
#include "engine/actions/NamedActionPlayer.h"
#include "engine/core/Lifetime.h"

#include <utility>

namespace Tessaro {

// Waits until a trigger is played. With `waitUntilNextOccurrence`, the trigger must be played after this
// action has started, and again after each restart. Otherwise, it is enough if the trigger is played after
// the action's container has begun.
class Action_WaitForTrigger : public IAction {
public:
    Action_WaitForTrigger(NamedActionPlayer& player, std::string trigger, bool waitUntilNextOccurrence)
        : mPlayer(player), mTrigger(std::move(trigger)), mNextOccurrence(waitUntilNextOccurrence) {}

protected:
    void begin(float) override {
        if (!mNextOccurrence)
            _listen();
    }
    void start(float) override {
        if (mNextOccurrence)
            _listen();
    }
    bool step(float) override { return mFired; }

private:
    void _listen() {
        mFired = false;
        mPlayer.addPlayListener(mTrigger, mLifetime.bind([this] { mFired = true; }));
    }

    NamedActionPlayer& mPlayer;
    std::string mTrigger;
    bool mNextOccurrence;
    bool mFired = false;
    Lifetime mLifetime;
};

}
