#pragma once

#include "engine/core/Message.h"

#include <functional>

namespace Fluvo {

// Asks friends for tickets to a gate. Once the device is connected, the player chooses friends, and the shell
// sends them the request. The caller must keep this object until there is an answer.
class GateTicketRequest : Tessaro::MessageReceiver {
public:
    enum State { Pending, Sent, Failed };   // Failed: not sent, or the player chose no friends

    explicit GateTicketRequest(std::function<void(State)> listener = {});

    State getState() const { return mState; }
    int getId() const { return mId; }

private:
    bool messageRx(Tessaro::Message& message) override;
    void _chooseFriends();
    void _finish(State state);

    const int mId;   // the answer to the request contains the same id
    State mState = Pending;
    bool mIsChoosing = false;
    std::function<void(State)> mListener;
};

}
