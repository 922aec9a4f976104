/*
 * Drives the FriendsManager by messages alone, as the friends service would, and looks at what it
 * asks for and which friends it then knows. The manager asks for a list only after the service has
 * opened, and takes the friends from the answer. A list kept from before is used only when the
 * service is out of reach. The tests also cover the filters, the counts by place and the requests
 * that friends have sent. Since the manager is a single shared instance, the fixture destroys it
 * around each test.
 */
#include "game/data/progress/FriendsManager.h"
#include "game/data/Messages.h"
#include "tests/TestListener.h"
#include "tests/TestTables.h"

#include <gtest/gtest.h>

namespace Fluvo {
namespace {

using Tessaro::kGameMessages;
using Tessaro::PropertyList;

// The manager asks for exactly these fields, and a list with other FieldNames isn't taken as the
// list of friends.
constexpr const char* kProgress =
    "PlayerData__NumDucksCollected,PlayerData__HighestLevelID,PlayerData__MyDuckieID";

struct OtherPlayers : testing::Test {
    // The member tables is made before this body runs and destroyed after the destructor's body,
    // so they exist whenever the manager is created or destroyed here.
    OtherPlayers() { FriendsManager::destroyInstance(); }
    ~OtherPlayers() override { FriendsManager::destroyInstance(); }

    static void send(int message, const PropertyList& properties = {}) {
        Tessaro::BroadcastManager::getInstancePtr()->messageTx(kGameMessages, message, properties);
    }
    // Ann is further ahead and has sent requests, Bob has just begun, Cid doesn't play this game.
    static PropertyList list() {
        // The list is flat: a friend's values have the index as prefix, and a request has the
        // friend's index and its own, as in 0.1.requestId.
        PropertyList friends = {{"FieldNames", kProgress}, {"numFriends", 3}};
        const char* const values[][3] = {{"0.id", "0.PlayerData__HighestLevelID", "s_cold_nose"},
                                         {"1.id", "1.PlayerData__HighestLevelID", "s_new_beginnings"},
                                         {"2.id", "2.PlayerData__HighestLevelID", ""}};
        const char* const ids[] = {"ann", "bob", "cid"};
        for (int i = 0; i < 3; i++) {
            friends.setValueForKey(values[i][0], ids[i]);
            friends.setValueForKey(values[i][1], values[i][2]);
            // Ann has 10 ducks, Bob 20 and Cid 0. The order by ducks thus differs from the order
            // of the list, which the sorting test needs.
            friends.setValueForKey(std::to_string(i) + ".PlayerData__NumDucksCollected", 10 * ((i + 1) % 3));
        }
        // Ann and Bob don't have this value at all; a friend without it counts as a player.
        friends.setValueForKey("2.isAppUser", false);
        // Ann's three requests are r0, r4 and r5 at the places 0, 1 and 2, with the values 0, 8
        // and 10.
        for (int kind : {0, 4, 5}) {
            const std::string place = "0." + std::to_string(kind == 0 ? 0 : kind - 3) + ".";
            friends.setValueForKey(place + "requestId", "r" + std::to_string(kind));
            friends.setValueForKey(place + "kind", kind);
            friends.setValueForKey(place + "value", kind * 2);
        }
        return friends;
    }
    static std::string idsOf(const std::vector<FriendRecord>& friends) {
        std::string ids;
        for (const FriendRecord& one : friends)
            ids += one.id + " ";
        return ids;
    }
    TestTables tables;
};

TEST_F(OtherPlayers, AreAskedForOnceTheirServiceIsOpen) {
    // The listeners must exist before getInstance(), because the manager sends its first question
    // while it is being created.
    TestListener state(kGameMessages, Messages::kAskFriends), opened(kGameMessages, Messages::kStartUpEnds);
    TestListener asked(kGameMessages, Messages::kAskFriendsList),
        told(kGameMessages, Messages::kFriendsChanged);
    FriendsManager* friends = FriendsManager::getInstance();
    EXPECT_EQ(state.count, 1);
    friends->refresh(false, true);
    // The service hasn't opened yet, so the refresh sends nothing.
    EXPECT_EQ(asked.count, 0);

    send(Messages::kFriendsOpened);
    EXPECT_EQ(opened.count, 1);
    send(Tessaro::kProgressReloaded);   // no friends are known yet
    EXPECT_EQ(asked.count, 0);
    friends->refresh(false, true);
    friends->refresh(false, true);
    // The second refresh came while the first question was unanswered, so it didn't send another.
    // After the answer below, a refresh may ask again.
    EXPECT_EQ(asked.count, 1);
    EXPECT_EQ(asked.last.getString("FieldNames"), kProgress);
    EXPECT_FALSE(friends->isReady(false, false));

    send(Messages::kFriendsListed, list());
    EXPECT_TRUE(friends->isReady(true, true));
    EXPECT_TRUE(told.last.getBool("updatedProgression"));
    friends->refresh(false, true);
    EXPECT_EQ(asked.count, 2);

    send(Messages::kFriendsState, {{"isLoggedIn", false}});
    // Logging out drops the friends, and the next refresh stays silent as well.
    EXPECT_TRUE(friends->selectFriends().empty());
    friends->refresh(false, true);
    EXPECT_EQ(asked.count, 2);
}

TEST_F(OtherPlayers, OfTheSavedListAreUsedWhileTheServiceIsOutOfReach) {
    FriendsManager* friends = FriendsManager::getInstance();
    send(Messages::kFriendsOpened);
    send(Messages::kFriendsListKept, list());
    PropertyList later = list();
    later.setValueForKey("numFriends", 1);
    // A later kept list replaces the earlier one: it counts one friend, so only Ann is left,
    // although the values of the others are still in it.
    send(Messages::kFriendsListKept, later);
    // As long as the service may still answer, the kept list isn't shown.
    EXPECT_TRUE(friends->selectFriends().empty());
    send(Messages::kFriendsOutOfReach);
    EXPECT_EQ(idsOf(friends->selectFriends()), "ann ");
    // The length is counted in characters, not bytes: ZOË takes four bytes in UTF-8 but fits into
    // 3. ZOËLINE cut to 4 keeps three letters, and the dot is the fourth.
    EXPECT_EQ((FriendRecord{.name = "ZOË"}.getShortName(3)), "ZOË");
    EXPECT_EQ((FriendRecord{.name = "ZOËLINE"}.getShortName(4)), "ZOË.");
    // A list that only has the ducks of one level doesn't change the friends.
    send(Messages::kFriendsListed, {{"FieldNames", "LevelInfo__s_side_trip"}, {"numFriends", 0}});
    EXPECT_EQ(idsOf(friends->selectFriends()), "ann ");
}

TEST_F(OtherPlayers, AreChosenByConditions) {
    const FriendsManager* friends = FriendsManager::getInstance();
    send(Messages::kFriendsListed, list());
    using F = FriendFilter;
    const F plays = {.type = F::kPlays}, asksFour = {.type = F::kHasRequest, .param = 4};
    const F no = {.type = F::kNot, .children = {plays}};
    // Without children, kAny and kNot select nobody and kAll selects everybody. A filter without a
    // type selects those who play. In the sorted case Bob's 20 ducks come before Ann's 10,
    // although the step compares with less-than: the larger value goes first.
    const struct {
        F filter;
        const char* ids;
    } kCases[] = {
        {{.type = F::kEverybody}, "ann bob cid "},
        {{}, "ann bob "},
        {asksFour, "ann "},
        {{.type = F::kHasNoRequest, .param = 4}, "bob cid "},
        {{.type = F::kPlaysNot}, "cid "},
        {{.type = F::kCanSendTicket}, "bob cid "},
        {{.type = F::kAny}, ""},
        {{.type = F::kAll}, "ann bob cid "},
        {{.type = F::kAny, .children = {asksFour, no}}, "ann cid "},
        {{.type = F::kAll, .children = {plays, asksFour}}, "ann "},
        {no, "cid "},
        {{.type = F::kNot, .children = {no}}, "ann bob "},
        {{.type = F::kNot}, ""},
        {{.type = F::kEverybody,
          .sortSteps =
              {{[](const FriendRecord& a, const FriendRecord& b) { return a.isAppUser < b.isAppUser; }, true},
               {[](const FriendRecord& a, const FriendRecord& b) { return a.ducks < b.ducks; }}}},
         "bob ann cid "},
    };
    for (const auto& one : kCases)
        EXPECT_EQ(idsOf(friends->selectFriends(one.filter)), one.ids);
}

TEST_F(OtherPlayers, AreCountedByPlaceAndFoundAtTheirLevel) {
    FriendsManager* friends = FriendsManager::getInstance();
    send(Messages::kFriendsListed, list());
    const std::string there = tables->getLevelInfoRow("s_cold_nose").getColumn("Location").asString();
    // If Ann's level were in location1 too, the counts below would mix both friends and prove
    // nothing.
    ASSERT_NE(there, "location1");
    // The flag divides the friends of a place into two groups: Bob is counted only with true, Ann
    // only with false.
    EXPECT_EQ(friends->countFriendsAtLocation("location1", true), 1);
    EXPECT_EQ(friends->countFriendsAtLocation("location1", false), 0);
    EXPECT_EQ(friends->countFriendsAtLocation(there, true), 0);
    EXPECT_EQ(friends->countFriendsAtLocation(there, false), 1);
    EXPECT_EQ(idsOf(friends->friendsOnLevel("s_new_beginnings")), "bob ");
    EXPECT_TRUE(friends->friendsOnLevel("s_side_trip").empty());
}

TEST_F(OtherPlayers, AskForThingsUntilAGateIsOpen) {
    FriendsManager* friends = FriendsManager::getInstance();
    send(Messages::kFriendsListed, list());
    EXPECT_EQ(friends->countPendingRequests(), 1);   // the other requests need no answer from the player
    // The largest value among Ann's requests, here from r5.
    EXPECT_EQ(friends->findFriend("ann")->maxRequestValue, 10);
    TestListener removed(kGameMessages, Messages::kRequestRemoved);
    // An open gate needs no more help, so r5 is removed. The maximum must be worked out again from
    // the remaining requests, which leaves the 8 of r4.
    Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGateMessages, Messages::kGateOpened);
    EXPECT_EQ(removed.count, 1);
    EXPECT_EQ(removed.last.getString("requestId"), "r5");
    EXPECT_EQ(friends->findFriend("ann")->maxRequestValue, 8);
}

}
}
