#pragma once

#include "engine/core/Message.h"

#include <functional>

namespace Fluvo {

// Asks friends for tickets to a gate: once the player is connected he chooses them, and the shell sends what
// he wants to ask. Lives with whoever started it.
class GateTicketRequest : Tessaro::MessageReceiver {
public:
    enum State { Pending, Sent, Failed };   // Failed: also when the player chose nobody

    explicit GateTicketRequest(std::function<void(State)> listener = {});

    State getState() const { return mState; }
    int getId() const { return mId; }

private:
    bool messageRx(Tessaro::Message& message) override;
    void _chooseFriends();
    void _finish(State state);

    const int mId;   // under which the answer comes back
    State mState = Pending;
    bool mIsChoosing = false;
    std::function<void(State)> mListener;
};

}
