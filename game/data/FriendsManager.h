#pragma once

#include "engine/core/Message.h"

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace Fluvo {

class Gate;

// Something that a friend asks for or sends. Even kinds but 0 and 2 wait until the player has seen them.
struct FriendRequest {
    enum Kind { kTicketRequest = 5, kTicket = 6 };

    std::string requestId;
    std::string senderId;
    int kind = 0;
    int value = 0;
};

// Another player, as his service describes him: what stands here was written by somebody else.
struct FriendRecord {
    std::string id;
    std::string name;
    bool isAppUser = true;   // plays the game himself
    int ducks = 0;
    int myDuckie = 0;    // the duck that he has chosen
    std::string level;   // the furthest one that he has won
    std::vector<FriendRequest> requests;
    int maxRequestValue = 0;

    std::string getName() const;                   // a text of the game for whoever has none
    std::string getShortName(int letters) const;   // "ALEXANDR."
    bool hasRequestOfKind(int kind) const;
    void removeRequestsOfKind(int kind);
    void updateMaxRequestValue();
};

// Chooses friends: one condition, or several in a tree. What is sorted later in the list counts less.
struct FriendFilter {
    enum Type {
        kEverybody = 1,
        kHasRequest = 2,   // of the kind `param`
        kHasNoRequest = 3,
        kPlays = 4,
        kPlaysNot = 5,
        kCanSendTicket = 6,   // to `gate`
        kAny = 7,             // of the children
        kAll = 8,
        kNot = 9   // the first child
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

// The player's friends, and how far they have come. It asks the shell for them by message, and tells by
// Messages::kFriendsChanged when they are others than before.
class FriendsManager : Tessaro::MessageReceiver {
public:
    static FriendsManager* getInstance();   // the first one asks whether there are any
    static void destroyInstance();

    void refresh(bool clear, bool progression);
    bool isReady(bool needsRequests, bool needsProgression) const;

    std::vector<FriendRecord> selectFriends() const;   // all, by their ids
    std::vector<FriendRecord> selectFriends(const FriendFilter& filter) const;
    const FriendRecord* findFriend(const std::string& id) const;   // null when there is none
    std::vector<FriendRecord> friendsOnLevel(const std::string& levelID) const;
    int countFriendsAtLocation(const std::string& location, bool ahead) const;   // of it, or else behind it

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
    bool mHasFriends = false;   // they are known, and their requests
    bool mHasProgress = false;
    bool mIsAsking = false;
    std::map<std::string, FriendRecord> mFriends;
    std::map<std::string, std::vector<std::string>> mOnLevel;   // ids
    Tessaro::PropertyList mKeptList;                            // until it is to count
    std::set<std::string> mExcluded;
};

}
