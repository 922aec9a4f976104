/*
 * Steps a group of actions, all at once or in sequence. mActions keeps the whole group, while
 * mPending holds what is left of the current run; start() refills it and stepUpTo() removes what
 * has finished. afterStep() must follow the steps of a frame, since it serves and then empties
 * mStepped.
 */
#include "engine/actions/ActionContainer.h"

#include "engine/core/Assert.h"

#include <algorithm>

namespace Tessaro {

void ActionContainer::addAction(SharedPtr<IAction> action) {
    TESSARO_ASSERT(action != nullptr);
    mPending.push_back(action);
    mActions.push_back(std::move(action));
}

void ActionContainer::clear() {
    // mStepped stays, so actions already stepped in this frame still get their afterStep().
    mPending.clear();
    mActions.clear();
}

int ActionContainer::getActionUnits() const {
    int units = 0;
    for (const SharedPtr<IAction>& action : mPending)
        units += action->getActionUnits();
    return units;
}

void ActionContainer::notify(bool waitForLoop) {
    for (const SharedPtr<IAction>& action : mPending)
        action->notify(waitForLoop);
}

void ActionContainer::begin(float dt) {
    // The index and the extra pointer allow beginOnce() to add actions or clear the container.
    for (std::size_t i = 0; i < mPending.size(); i++)
        SharedPtr<IAction>(mPending[i])->beginOnce(dt);
}

void ActionContainer::start(float) {
    mPending = mActions;
    for (const SharedPtr<IAction>& action : mActions)
        action->restart();
}

void ActionContainer::stepUpTo(const IAction* last, float dt) {
    std::size_t i = 0;
    // The count is taken beforehand, so actions added meanwhile wait for the next call. After an
    // erase, i already points to the next action.
    for (std::size_t left = mPending.size(); left > 0; left--) {
        SharedPtr<IAction> action = mPending[i];
        bool finished = action->execute(dt);
        mStepped.push_back(action);
        if (i >= mPending.size() || mPending[i] != action)
            return;   // the action cleared the container
        if (finished)
            mPending.erase(mPending.begin() + i);
        else
            i++;
        if (action.get() == last)
            return;
    }
}

void ActionContainer::afterStep(float dt) {
    for (std::size_t i = 0; i < mStepped.size(); i++)
        mStepped[i]->afterStep(dt);
    mStepped.clear();
}

bool ActionConcurrent::shouldDetach() const {
    return std::any_of(mPending.begin(), mPending.end(), [](auto& action) { return action->shouldDetach(); });
}

bool ActionConcurrent::isNonBlocking() const {
    // all_of() is true for an empty list, so that case is excluded first.
    return !isFinished() && std::all_of(mPending.begin(), mPending.end(),
                                        [](auto& action) { return action->isNonBlocking(); });
}

bool ActionConcurrent::step(float dt) {
    stepUpTo(nullptr, dt);
    return isFinished();
}

bool ActionSequence::step(float dt) {
    // With two non-blocking actions before two blocking ones, the first three are stepped. The
    // limit is chosen before stepping, so the fourth waits even if the third finishes now.
    auto blocking =
        std::find_if(mPending.begin(), mPending.end(), [](auto& action) { return !action->isNonBlocking(); });
    stepUpTo(blocking == mPending.end() ? nullptr : blocking->get(), dt);
    return isFinished();
}

}
