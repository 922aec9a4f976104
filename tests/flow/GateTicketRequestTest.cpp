// Asking friends for tickets: the choice of friends, the request to the shell, and its answer.

#include "game/flow/GateTicketRequest.h"

#include "tests/TestListener.h"

#include <gtest/gtest.h>

namespace Fluvo {
namespace {

constexpr int kFriendsChosen = 1212, kSend = 1170, kSent = 1171;

// Plays the part of the shell, which reports to the requests through broadcast messages.
void tell(int id, const Tessaro::PropertyList& properties) {
    Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, id, properties);
}

TEST(GateTicketRequest, AsksTheChosenFriendsAndHearsOnlyItsOwnAnswer) {
    std::string heard;
    // Notes the number of each state that the first request reports. The final "2" therefore means
    // a single change.
    const auto note = [&](GateTicketRequest::State state) { heard += std::to_string(state); };
    GateTicketRequest first(note), second;
    TestListener sent(Tessaro::kGameMessages, kSend);
    // A choice made for another purpose must be ignored, or its false would fail the requests.
    tell(kFriendsChosen, {{"id", "send_energy"}, {"didSelectFriends", false}});
    EXPECT_EQ(first.getState(), GateTicketRequest::Pending);
    tell(kFriendsChosen, {{"id", "request_ticket"}, {"didSelectFriends", true}, {"ids", "ada,bob"}});
    // Both requests were waiting for friends, so one choice makes both send. The last message is
    // from the second.
    EXPECT_EQ(sent.count, 2);
    EXPECT_EQ(sent.last.getInt("requestID"), second.getId());
    EXPECT_EQ(sent.last.getString("to"), "ada,bob");
    // Answers are matched by requestID, so the first request goes on waiting.
    tell(kSent, {{"requestID", second.getId()}, {"didSend", true}});
    EXPECT_EQ(first.getState(), GateTicketRequest::Pending);
    EXPECT_EQ(second.getState(), GateTicketRequest::Sent);
    tell(kSent, {{"requestID", first.getId()}, {"didSend", false}});
    EXPECT_EQ(heard, "2");
}

TEST(GateTicketRequest, FailsWhenNoFriendsAreChosen) {
    GateTicketRequest request;
    tell(kFriendsChosen, {{"id", "request_ticket"}, {"didSelectFriends", false}});
    EXPECT_EQ(request.getState(), GateTicketRequest::Failed);
}

}
}
