#pragma once

#include "engine/actions/IAction.h"

#include <utility>

namespace Tessaro {

// Runs an action in the background: a sequence starts its next action at once, but only ends after the
// background action has ended, too.
class Action_Background : public IAction {
public:
    explicit Action_Background(SharedPtr<IAction> child) : mChild(std::move(child)) {}

    bool isNonBlocking() const override { return true; }
    bool shouldDetach() const override { return mChild->shouldDetach(); }
    void afterStep(float dt) override { mChild->afterStep(dt); }
    void restart() override {
        IAction::restart();
        mChild->restart();
    }

protected:
    void begin(float dt) override { mChild->beginOnce(dt); }
    bool step(float dt) override { return mChild->execute(dt); }

private:
    SharedPtr<IAction> mChild;
};

}
