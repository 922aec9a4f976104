/*
 * Keeps the friends that the shell reports by message and answers questions about them from
 * memory. A request goes out through _askForProgress(); the answer comes back to messageRx(), and
 * _process() replaces the whole list and tells the rest of the game. If the service is out of
 * reach, a list that was kept earlier takes the place of the answer. mFriends and mOnLevel
 * describe the same friends and must change together, which is why they are filled only in _add()
 * and cleared only in _forgetAll().
 */
#include "game/data/progress/FriendsManager.h"

#include "engine/core/StringHelper.h"
#include "engine/files/TextManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/Gates.h"

#include <algorithm>
#include <memory>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

// These names serve twice: as the fields to ask for, and as the ends of the keys in the answer,
// such as "0.PlayerData__MyDuckieID".
constexpr const char* kDucks = "PlayerData__NumDucksCollected";
constexpr const char* kLevel = "PlayerData__HighestLevelID";
constexpr const char* kMyDuckie = "PlayerData__MyDuckieID";
// Limits both the number of entries asked for and the number read from an answer.
constexpr int kMostFriends = 5000;

std::unique_ptr<FriendsManager>& instance() {
    static std::unique_ptr<FriendsManager> sInstance;
    return sInstance;
}

void send(int message, const PropertyList& properties = {}) {
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, message, properties);
}

// Without a gate, nobody counts as a sender.
bool hasTicketFrom(const Gate* gate, const std::string& id) {
    const std::vector<std::string> senders = gate ? gate->getTicketSenders() : std::vector<std::string>();
    return std::ranges::find(senders, id) != senders.end();
}

// `place` is the friend's prefix, such as "3.". Their requests follow as "3.0.requestId",
// "3.1.requestId" and so on, and reading stops at the first number that is missing, so a gap hides
// the requests after it.
FriendRecord readRecord(const PropertyList& list, const std::string& place) {
    FriendRecord record;
    record.id = list.getString(place + "id");
    record.name = list.getString(place + "name");
    record.isAppUser = list.getBool(place + "isAppUser", true);
    record.ducks = list.getInt(place + kDucks);
    record.level = list.getString(place + kLevel);
    record.myDuckie = list.getInt(place + kMyDuckie);
    for (int i = 0; list.keyExists(place + std::to_string(i) + ".requestId"); i++) {
        const std::string request = place + std::to_string(i) + ".";
        record.requests.push_back({list.getString(request + "requestId"), record.id,
                                   list.getInt(request + "kind"), list.getInt(request + "value")});
    }
    record.updateMaxRequestValue();
    return record;
}

// A ticket (6) waits for the player, but a ticket request (5) doesn't, nor does kind 2.
bool waitsForPlayer(const FriendRequest& request) { return request.kind > 2 && request.kind % 2 == 0; }

}

std::string FriendRecord::getName() const {
    return name.empty() ? TextManager::getString("FRIEND_WITHOUT_NAME") : name;
}

std::string FriendRecord::getShortName(int letters) const {
    const std::string whole = getName();
    std::string_view rest = whole, end;
    // `end` is what was left before the last character was taken, so cutting there makes room for
    // the full stop. With 8 letters, "ALEXANDRA" leaves "A" in `rest` and "RA" in `end`, which
    // gives "ALEXAND.". A name that is used up by the loop fits and is returned whole. Sizes are
    // taken from the remaining text, so a character may have several bytes.
    for (int i = 0; i < letters && !rest.empty(); i++) {
        end = rest;
        StringHelper::takeCharacter(rest);
    }
    return rest.empty() ? whole : whole.substr(0, whole.size() - end.size()) + ".";
}

bool FriendRecord::hasRequestOfKind(int kind) const {
    return std::ranges::find(requests, kind, &FriendRequest::kind) != requests.end();
}

void FriendRecord::removeRequestsOfKind(int kind) {
    std::erase_if(requests, [kind](const FriendRequest& request) { return request.kind == kind; });
    // The removed request may have had the highest value, so the maximum is computed anew.
    updateMaxRequestValue();
}

void FriendRecord::updateMaxRequestValue() {
    // Starting at 0 means that a friend without requests has 0, and that negative values don't
    // count.
    maxRequestValue = 0;
    for (const FriendRequest& request : requests)
        maxRequestValue = std::max(maxRequestValue, request.value);
}

// Calls itself for the children. Without children, kAny rejects the friend, kAll accepts them and
// kNot rejects them.
bool FriendFilter::accepts(const FriendRecord& record) const {
    const auto childAccepts = [&](const FriendFilter& child) { return child.accepts(record); };
    switch (type) {
    case kEverybody:
        return true;
    case kHasRequest:
        return record.hasRequestOfKind(param);
    case kHasNoRequest:
        return !record.hasRequestOfKind(param);
    case kPlays:
        return record.isAppUser;
    case kPlaysNot:
        return !record.isAppUser;
    case kCanSendTicket:
        // Rejects a friend with an open request of either ticket kind, and one whose ticket is
        // already stored for the gate.
        return !record.hasRequestOfKind(FriendRequest::kTicketRequest) &&
               !record.hasRequestOfKind(FriendRequest::kTicket) && !hasTicketFrom(gate, record.id);
    case kAny:
        return std::ranges::any_of(children, childAccepts);
    case kAll:
        return std::ranges::all_of(children, childAccepts);
    case kNot:
        return !children.empty() && !childAccepts(children.front());
    }
    return false;
}

FriendsManager::FriendsManager() : MessageReceiver(kGameMessages | kGateMessages) {
    const std::string excluded = DataTableManager::getInstance()
                                     ->socialSettings.getRow("FriendSelectorFilter")
                                     .getColumn("Value")
                                     .asString();
    for (const std::string& id : StringHelper::split(excluded, ','))
        mExcluded.insert(id);
}

FriendsManager* FriendsManager::getInstance() {
    if (!instance()) {
        // The instance is stored before the message is sent, so a receiver that calls
        // getInstance() meanwhile finds it instead of creating another.
        instance().reset(new FriendsManager);
        send(Messages::kAskFriends);
    }
    return instance().get();
}

void FriendsManager::destroyInstance() { instance().reset(); }

// Clearing wins if both are true, and it doesn't ask for a new list.
void FriendsManager::refresh(bool clear, bool progression) {
    if (!mIsLoggedIn)
        return;
    if (clear)
        _forgetAll();
    else if (progression)
        _askForProgress();
}

bool FriendsManager::isReady(bool needsRequests, bool needsProgression) const {
    // A list without levels is enough to know who the friends are, but not for callers who need
    // requests or progress.
    return mHasFriends && (mHasProgress || !(needsRequests || needsProgression));
}

std::vector<FriendRecord> FriendsManager::selectFriends() const {
    return selectFriends({.type = FriendFilter::kEverybody});
}

std::vector<FriendRecord> FriendsManager::selectFriends(const FriendFilter& filter) const {
    std::vector<FriendRecord> chosen;
    for (const auto& [id, record] : mFriends)
        if (filter.accepts(record))
            chosen.push_back(record);
    // The steps run from last to first. The sort is stable, so friends who are equal in one step
    // keep the order of the later ones: with the steps level and ducks, friends on the same level
    // stay sorted by ducks.
    for (auto step = filter.sortSteps.rbegin(); step != filter.sortSteps.rend(); ++step) {
        std::ranges::stable_sort(chosen, step->isBefore);
        if (step->isReversed)
            std::ranges::reverse(chosen);
    }
    return chosen;
}

const FriendRecord* FriendsManager::findFriend(const std::string& id) const {
    const auto found = mFriends.find(id);
    // The pointer leads into mFriends, so it is valid only until the list is replaced or
    // forgotten.
    return found == mFriends.end() ? nullptr : &found->second;
}

std::vector<FriendRecord> FriendsManager::friendsOnLevel(const std::string& levelID) const {
    std::vector<FriendRecord> there;
    if (const auto found = mOnLevel.find(levelID); found != mOnLevel.end())
        for (const std::string& id : found->second)
            there.push_back(mFriends.at(id));
    return there;
}

int FriendsManager::countFriendsAtLocation(const std::string& location, bool ahead) const {
    const int here = GameSettings::getLocationNumber(location);
    int count = 0;
    // Friends at the location itself count for neither direction, and levels that are unknown or
    // have no location are left out. From location 3, with two friends in 5, one in 3 and four in
    // 1, the result is 2 ahead and 4 behind.
    for (const auto& [levelID, friends] : mOnLevel)
        if (const auto level = GameSettings::findLevel(levelID); level && !level->location.empty()) {
            const int there = GameSettings::getLocationNumber(level->location);
            if (ahead ? here < there : there < here)
                count += int(friends.size());
        }
    return count;
}

void FriendsManager::removeAllRequestsOfKind(int kind) {
    // The ids are copied before the requests are erased. The messages go out after the loop, so a
    // receiver may change mFriends without breaking the iteration.
    std::vector<std::string> removed;
    for (auto& [id, record] : mFriends) {
        for (const FriendRequest& request : record.requests)
            if (request.kind == kind)
                removed.push_back(request.requestId);
        record.removeRequestsOfKind(kind);
    }
    for (const std::string& id : removed)
        send(Messages::kRequestRemoved, {{"requestId", id}});
}

int FriendsManager::countPendingRequests() const {
    std::ptrdiff_t count = 0;
    for (const FriendRecord& record : selectFriends())
        count += std::ranges::count_if(record.requests, waitsForPlayer);
    return int(count);
}

bool FriendsManager::messageRx(Message& message) {
    switch (message.id) {
    case Messages::kFriendsState:
        // Only a logout matters here; logging in is handled by kFriendsOpened.
        if (!message.properties.getBool("isLoggedIn")) {
            _forgetAll();
            mIsLoggedIn = false;
        }
        break;
    case Messages::kFriendsOpened:
        _logIn();
        break;
    case kProgressReloaded:
        if (mHasFriends)
            _askForProgress();
        break;
    case Messages::kFriendsListed:
        _process(message.properties);
        // A real answer is newer than the kept list, so that one must not replace it later.
        mKeptList.clear();
        break;
    case Messages::kFriendsListKept:
        mKeptList = message.properties;
        break;
    case Messages::kFriendsOutOfReach:
        mIsAsking = false;   // there will be no answer
        // exchange() empties mKeptList before the list is processed, so it is used only once.
        if (!mKeptList.empty())
            _process(std::exchange(mKeptList, {}));
        break;
    case Messages::kGateOpened:
        // Neither kind is tied to a gate in the record, so the tickets and ticket requests of all
        // friends go.
        removeAllRequestsOfKind(FriendRequest::kTicket);
        removeAllRequestsOfKind(FriendRequest::kTicketRequest);
        break;
    }
    return false;
}

void FriendsManager::_logIn() {
    // Nothing of an earlier login may remain, including the kept list, which _forgetAll() doesn't
    // touch.
    _forgetAll();
    mKeptList.clear();
    mIsLoggedIn = true;
    send(Messages::kStartUpEnds);
}

void FriendsManager::_forgetAll() {
    mFriends.clear();
    mOnLevel.clear();
    mHasFriends = mHasProgress = false;
}

void FriendsManager::_askForProgress() {
    // exchange() sets the flag and returns its old value, so a second call does nothing until an
    // answer or kFriendsOutOfReach resets it. When the player is logged out, the flag stays as it
    // is.
    if (!mIsLoggedIn || std::exchange(mIsAsking, true))
        return;
    send(Messages::kAskFriendsList, {{"FieldNames", std::string(kDucks) + "," + kLevel + "," + kMyDuckie},
                                     {"NumEntries", kMostFriends},
                                     {"SortField", kDucks},
                                     {"SortOrder", "Descending"},
                                     {"NumEntriesAfterUser", 0}});
}

// A list that is ranked by a level contains only the friends who have won it, so it doesn't replace the known
// list.
void FriendsManager::_process(const PropertyList& list) {
    mIsAsking = false;
    const std::string fields = list.getString("FieldNames");
    const bool hasProgress = StringHelper::contains(fields, kLevel);
    // A list without field names still brings friends and requests, but it leaves mHasProgress
    // false. Lists with other fields only cause the message below.
    if (hasProgress || fields.empty()) {
        _forgetAll();
        for (int i = 0; i < std::min(list.getInt("numFriends"), kMostFriends); i++)
            _add(readRecord(list, std::to_string(i) + "."));
        mHasFriends = true;
        mHasProgress = hasProgress;
    }
    send(Messages::kFriendsChanged, {{"updatedProgression", true}, {"updatedRequests", false}});
}

void FriendsManager::_add(FriendRecord record) {
    // The first record with an id wins; later duplicates are dropped, as are excluded ids.
    if (record.id.empty() || mFriends.contains(record.id) || mExcluded.contains(record.id))
        return;
    // This must come before the record is moved into mFriends.
    if (!record.level.empty())
        mOnLevel[record.level].push_back(record.id);
    mFriends.emplace(record.id, std::move(record));
}

}
