#pragma once

#include "engine/actions/IAction.h"
#include "engine/core/Message.h"

namespace Tessaro {

// Waits for a game message and handles it, so later receivers don't get it. Messages that arrive before the
// action starts are ignored.
class Action_WaitForMessage : public IAction, private MessageReceiver {
public:
    explicit Action_WaitForMessage(int id) : MessageReceiver(kGameMessages), mId(id) {}

protected:
    bool step(float) override {
        mListening = true;
        return mReceived;
    }

private:
    bool messageRx(Message& message) override {
        if (!mListening || message.id != mId)
            return false;
        return mReceived = true;
    }

    int mId;
    bool mListening = false;
    bool mReceived = false;
};

}
