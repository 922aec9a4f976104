/*
 * Sends one prepared message through the BroadcastManager and finishes in the same step.
 */
#pragma once

#include "engine/actions/IAction.h"
#include "engine/core/Message.h"

#include <utility>

namespace Tessaro {

class Action_BroadcastMessage : public IAction {
public:
    Action_BroadcastMessage(int category, int id, PropertyList properties = {})
        : mMessage{category, id, std::move(properties)} {}

protected:
    bool step(float) override {
        Message message = mMessage;   // receivers may change their copy
        BroadcastManager::getInstancePtr()->messageTx(message);
        return true;
    }

private:
    // Stays unchanged when sent, so a restarted action sends the same message again.
    Message mMessage;
};

}
