#pragma once

#include "engine/core/Message.h"

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace Fluvo {

class Gate;

// Something that a friend asks for or sends. Requests whose `kind` is an even number above 2 wait for the
// player's answer.
struct FriendRequest {
    enum Kind { kTicketRequest = 5, kTicket = 6 };

    std::string requestId;
    std::string senderId;
    int kind = 0;
    int value = 0;
};

// Another player. Don't trust the values: they come from other people, through the service for friends.
struct FriendRecord {
    std::string id;
    std::string name;
    bool isAppUser = true;   // has the game
    int ducks = 0;
    int myDuckie = 0;    // id of the duck that they have chosen
    std::string level;   // id of the furthest level that they have won
    std::vector<FriendRequest> requests;
    int maxRequestValue = 0;

    std::string getName() const;                   // a default text if they have none
    std::string getShortName(int letters) const;   // at most this many characters: "ALEXANDR."
    bool hasRequestOfKind(int kind) const;
    void removeRequestsOfKind(int kind);
    void updateMaxRequestValue();
};

// Selects and sorts friends. Filters of the types kAny, kAll and kNot combine the answers of their children.
// The first sort step matters most.
struct FriendFilter {
    enum Type {
        kEverybody = 1,
        kHasRequest = 2,   // of the kind `param`
        kHasNoRequest = 3,
        kPlays = 4,
        kPlaysNot = 5,
        kCanSendTicket = 6,   // a ticket for `gate`
        kAny = 7,             // at least one child accepts the friend
        kAll = 8,
        kNot = 9   // the first child rejects the friend
    };
    struct SortStep {
        std::function<bool(const FriendRecord&, const FriendRecord&)> isBefore;
        bool isReversed = false;
    };

    Type type = kPlays;
    int param = 100;
    std::vector<FriendFilter> children;
    const Gate* gate = nullptr;
    std::vector<SortStep> sortSteps;

    bool accepts(const FriendRecord& record) const;
};

// The player's friends and their progress. The manager requests the list from the shell by message, and sends
// Messages::kFriendsChanged when the list has changed.
class FriendsManager : Tessaro::MessageReceiver {
public:
    static FriendsManager* getInstance();   // the first call asks the shell whether the player is logged in
    static void destroyInstance();

    void refresh(bool clear, bool progression);
    bool isReady(bool needsRequests, bool needsProgression) const;

    std::vector<FriendRecord> selectFriends() const;   // all of them, sorted by id
    std::vector<FriendRecord> selectFriends(const FriendFilter& filter) const;
    const FriendRecord* findFriend(const std::string& id) const;   // null: unknown id
    std::vector<FriendRecord> friendsOnLevel(const std::string& levelID) const;
    // Counts the friends in all locations after this one, or, if `ahead` is false, in all before it.
    int countFriendsAtLocation(const std::string& location, bool ahead) const;

    void removeAllRequestsOfKind(int kind);
    int countPendingRequests() const;

private:
    FriendsManager();
    bool messageRx(Tessaro::Message& message) override;
    void _logIn();
    void _forgetAll();
    void _askForProgress();
    void _process(const Tessaro::PropertyList& list);
    void _add(FriendRecord record);

    bool mIsLoggedIn = false;
    bool mHasFriends = false;   // the friends and their requests are known
    bool mHasProgress = false;
    bool mIsAsking = false;
    std::map<std::string, FriendRecord> mFriends;
    std::map<std::string, std::vector<std::string>> mOnLevel;   // ids of friends, by level
    Tessaro::PropertyList mKeptList;   // an earlier list, used if the service is out of reach
    std::set<std::string> mExcluded;
};

}
