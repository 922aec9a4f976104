/*
 * Plays a trigger with a fixed set of variables and finishes in the same step, without waiting for
 * the trigger's own actions.
 */
#pragma once

#include "engine/actions/IAction.h"
#include "engine/actions/NamedActionPlayer.h"

#include <utility>

namespace Tessaro {

class Action_FireTrigger : public IAction {
public:
    Action_FireTrigger(NamedActionPlayer& player, std::string trigger, PropertyList variables)
        : mPlayer(player), mTrigger(std::move(trigger)), mVariables(std::move(variables)) {}

protected:
    bool step(float) override {
        mPlayer.play(mTrigger, mVariables);
        return true;
    }

private:
    /* Held by reference, so the player must outlive this action. */
    NamedActionPlayer& mPlayer;
    std::string mTrigger;
    PropertyList mVariables;
};

}
