#pragma once

#include "engine/actions/ActionContainer.h"
#include "engine/actions/Action_Delay.h"

#include <functional>
#include <utility>

namespace Tessaro {

// Calls a function once. If the action is removed before it starts, the function is never called.
class Action_Callback : public IAction {
public:
    explicit Action_Callback(std::function<void()> callback) : mCallback(std::move(callback)) {}

protected:
    bool step(float) override {
        if (mCallback)
            mCallback();
        return true;
    }

private:
    std::function<void()> mCallback;
};

class Action_DelayedCallback : public ActionSequence {
public:
    Action_DelayedCallback(float seconds, std::function<void()> callback) {
        add<Action_Delay>(seconds);
        add<Action_Callback>(std::move(callback));
    }
};

}
