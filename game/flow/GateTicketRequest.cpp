/*
 * Carries a request for tickets through a chain of messages: connection, choice of friends,
 * request to the shell, and its reply. messageRx() takes each step when its message arrives.
 * kPurpose ties the friend selector's answer to this use of it, and mId ties the shell's reply to
 * this object. _finish() then stores the result and tells the listener.
 */
#include "game/flow/GateTicketRequest.h"

#include "engine/files/TextManager.h"
#include "game/data/Messages.h"
#include "game/flow/Navigation.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

const char* const kPurpose = "request_ticket";

int sNextId = 0;

}

GateTicketRequest::GateTicketRequest(std::function<void(State)> listener)
    : MessageReceiver(kGameMessages), mId(sNextId++), mListener(std::move(listener)) {}

void GateTicketRequest::_chooseFriends() {
    mIsChoosing = true;
    ScreenSettings::goPopup(kScreenFriendSelector,
                            {{"id", kPurpose}, {"title", TextManager::getString("SELECTOR_REQUEST_TICKET")}});
}

void GateTicketRequest::_finish(State state) {
    mState = state;
    if (mListener)
        mListener(state);
}

bool GateTicketRequest::messageRx(Message& message) {
    const PropertyList& p = message.properties;
    switch (message.id) {
    case Messages::kConnection:
        // Connection messages can repeat, and mIsChoosing prevents a second selector on top of the
        // first.
        if (p.getBool("IsConnected") && !mIsChoosing)
            _chooseFriends();
        return false;
    case Messages::kFriendsChosen:
        mIsChoosing = false;
        if (p.getString("id") != kPurpose)
            return false;
        // Without friends there is nothing to send and no reply to wait for, so the request ends
        // here.
        if (p.getBool("didSelectFriends"))
            BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kRequestTickets,
                                                          {{"requestID", mId}, {"to", p.getString("ids")}});
        else
            _finish(Failed);
        return false;
    case Messages::kTicketsRequested:
        // IDs count up from 0, so a reply without one, read as -1, doesn't match.
        if (p.getInt("requestID", -1) != mId)
            return false;
        _finish(p.getBool("didSend") ? Sent : Failed);
        return true;
    default:
        return false;
    }
}

}
