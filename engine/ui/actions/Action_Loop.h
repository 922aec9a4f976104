/*
 * Restarts its child after each finished pass until notify() has asked it to stop.
 */
#pragma once

#include "engine/actions/IAction.h"

#include <utility>

namespace Tessaro {

// Repeats an action until its trigger is stopped.
class Action_Loop : public IAction {
public:
    explicit Action_Loop(SharedPtr<IAction> child) : mChild(std::move(child)) {}

    bool shouldDetach() const override { return !mStopAfterPass && !mFinished; }
    // With true, the current pass is still played to its end; with false, the next step() finishes
    // without running the child.
    void notify(bool waitForLoop) override { (waitForLoop ? mStopAfterPass : mFinished) = true; }
    void afterStep(float dt) override { mChild->afterStep(dt); }

protected:
    void begin(float dt) override { mChild->beginOnce(dt); }
    bool step(float dt) override {
        if (!mFinished && mChild->execute(dt)) {
            // Checked only between passes, so a pass isn't cut short.
            mFinished = mStopAfterPass;
            mChild->restart();
        }
        return mFinished;
    }

private:
    SharedPtr<IAction> mChild;
    bool mStopAfterPass = false;
    bool mFinished = false;
};

}
