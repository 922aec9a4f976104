#pragma once

#include "publisher/account/PellConsent.h"
#include "publisher/account/PellCookieManager.h"
#include "publisher/account/PellStatisticsManager.h"
#include "publisher/events/PellAnalyticsManager.h"

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

// One player. It is replaced as a whole, so that id, data and token always belong together.
struct PellUser {
    std::int64_t id = 0;         // 0: a guest
    PellValue data;              // from the publisher's server
    std::string gameAuthToken;   // for the game's own server

    std::string getName() const { return data["username"].getText("Guest"); }
};

// The player who is logged in, or a guest. Getters work on any thread. Everything else runs on the storage
// thread, unless it says otherwise. The game gets an event for every change.
class PellActiveUser {
public:
    struct Services {
        PellBase& base;
        PellSharedDataStore& shared;
        PellCookieManager& cookies;
        PellStatisticsManager& statistics;
        PellAnalyticsManager& analytics;
        PellConsent& consent;
        PellPanel& panel;
    };
    explicit PellActiveUser(const Services& services);

    static std::string getGuestToken(const PellSettings& settings);   // every guest's `gameAuthToken`

    std::shared_ptr<const PellUser> get() const;
    std::int64_t getId() const { return get()->id; }
    bool isGuest() const { return getId() == 0; }
    std::string getCharacterToken() const;   // from the game, for the panel's chat
    int getNotificationCount() const;
    bool hasUnreadGuildMessages() const;
    PellConsent::User getConsentUser() const;

    void loadNotifications();   // restores the values of the last run
    bool loadActiveUser();   // from the data that the publisher's games share; true if the player has changed
    void loginActiveUser(const PellValue& message);   // the message is the panel's, with "data" and "token"
    // `done` is called on the storage thread once the panel's page has lost the player's cookies.
    void logoutActiveUser(std::function<void()> done = [] {});
    void invalidateActiveUser(std::function<void()> done = [] {});      // the server has ended the session
    void updateUser(const PellValue& data, const std::string& token);   // new data about the same player
    void setCharacterToken(const std::string& token);
    void invalidateCharacterToken(const std::string& token);   // asks the game for a new one
    void updateNotificationCount(int count, const std::string& type, const std::string& category);

    // Asks the server for the player's data and the publisher's settings, at most once a minute unless
    // `isForced`.
    void getUserAndGameInfo(bool isForced, const std::string& sessionToken = {});

    std::int64_t getExpiredId() const;   // the player whose session has ended; 0: none
    std::string getNameOf(std::int64_t id);

private:
    bool _setActiveUser(const PellValue& data, const std::string& token);
    bool _replace(PellUser next);
    void _clear(bool hasExpired, std::function<void()> done);
    void _retry();
    void _played(const PellHttpResult& result, bool isNewPlay);
    void _readConfiguration(const PellValue& config);
    PellFields _getEventFields() const;
    void _announce(const char* event) { mAll.base.apiEvents.broadcast(event); }
    std::string _item(const std::string& name) const { return mAll.base.settings.pellDomain() + "." + name; }
    // The publisher's games share all items, but each game has its own tokens.
    std::string _gameItem(const std::string& name) const {
        return _item(std::to_string(mAll.base.settings.gameId()) + "." + name);
    }
    std::string _gameAuthTokenItem(std::int64_t userId) const {
        return _gameItem("game_auth_token." + std::to_string(userId));
    }

    const Services mAll;
    bool mRegistersPlay = true;   // the next request counts as a play
    bool mWillRetry = false;      // the last request had no answer, and the next one is on its way
    std::optional<PellUtils::Date> mLastRequest;
    // Counts logins and logouts. If it has changed since a request, the answer is about an earlier player.
    std::atomic<int> mLogin = 0;

    mutable std::mutex mMutex;               // guards the members below
    std::shared_ptr<const PellUser> mUser;   // never null
    std::string mCharacterToken;
    int mNotifications = 0;
    bool mHasGuildMessages = false;
};
