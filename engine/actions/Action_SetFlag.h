/*
 * Assigns a value to a bool owned elsewhere and finishes at once; the bool must outlive the
 * action.
 */
#pragma once

#include "engine/actions/IAction.h"

namespace Tessaro {

class Action_SetFlag : public IAction {
public:
    explicit Action_SetFlag(bool& target, bool value = true) : mTarget(target), mValue(value) {}

protected:
    bool step(float) override {
        mTarget = mValue;
        return true;
    }

private:
    bool& mTarget;
    bool mValue;
};

}
