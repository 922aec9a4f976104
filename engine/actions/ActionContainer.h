#pragma once

#include "engine/actions/IAction.h"

#include <utility>
#include <vector>

namespace Tessaro {

// An action that consists of other actions. These may add actions to it, or clear it, while they are being
// stepped.
class ActionContainer : public IAction {
public:
    void addAction(SharedPtr<IAction> action);
    template <class Action, class... Arguments> void add(Arguments&&... arguments) {
        addAction(std::make_shared<Action>(std::forward<Arguments>(arguments)...));
    }
    void clear();
    bool isFinished() const { return mPending.empty(); }

    int getActionUnits() const override;
    void notify(bool waitForLoop) override;   // also reaches actions that haven't started yet
    void afterStep(float dt) override;

protected:
    void begin(float dt) override;
    void start(float dt) override;
    void stepUpTo(const IAction* last, float dt);   // steps all pending actions if `last` is null

    std::vector<SharedPtr<IAction>> mPending;

private:
    std::vector<SharedPtr<IAction>> mActions;   // all actions, for a restart
    std::vector<SharedPtr<IAction>> mStepped;   // stepped in this frame
};

// Runs its actions at the same time.
class ActionConcurrent : public ActionContainer {
public:
    bool shouldDetach() const override;
    bool isNonBlocking() const override;   // true if none of them blocks

protected:
    bool step(float dt) override;
};

// Runs its actions one after another. An action starts in the frame after the previous one has finished, or
// together with it if that one is non-blocking.
class ActionSequence : public ActionContainer {
public:
    bool shouldDetach() const override { return !isFinished() && mPending.front()->shouldDetach(); }
    bool isNonBlocking() const override { return !isFinished() && mPending.front()->isNonBlocking(); }

protected:
    bool step(float dt) override;
};

}
