#pragma once

#include "engine/actions/IAction.h"

#include <functional>
#include <utility>

namespace Tessaro {

// Calls a function in every frame until `duration` is over. Its argument rises from 0 to 1.
//
//     mTimeline.add<Action_Tween>(0, 0.5f, [this](float t) { setGoalHighlight(1 - t); });
class Action_Tween : public IAction {
public:
    Action_Tween(float duration, std::function<void(float)> onStep)
        : mDuration(duration), mOnStep(std::move(onStep)) {}

protected:
    void start(float) override { mElapsed = 0; }
    bool step(float dt) override {
        mElapsed += dt;
        const bool finished = mElapsed >= mDuration;
        mOnStep(finished ? 1 : mElapsed / mDuration);
        return finished;
    }

private:
    float mDuration;
    float mElapsed = 0;
    std::function<void(float)> mOnStep;
};

}
