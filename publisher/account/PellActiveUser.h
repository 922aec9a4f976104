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
    std::int64_t id = 0;         // 0 is a guest
    PellValue data;              // as the publisher's server has it
    std::string gameAuthToken;   // for the game's own server

    std::string getName() const { return data["username"].getText("Guest"); }
};

// Keeps the player who is logged in, or a guest. Getters work on any thread. Everything else runs on the
// storage thread, unless it says otherwise, and the game is told of every change.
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

    std::shared_ptr<const PellUser> get() const;
    std::int64_t getId() const { return get()->id; }
    bool isGuest() const { return getId() == 0; }
    std::string getCharacterToken() const;   // of the game, for the panel's chat
    int getNotificationCount() const;
    bool hasUnreadGuildMessages() const;
    PellConsent::User getConsentUser() const;

    void loadNotifications();   // of the last run
    bool loadActiveUser();      // from what the publisher's games share; true when the player is another one
    void loginActiveUser(const PellValue& message);   // of the panel: "data" and "token"
    // `done` is called on the storage thread once the panel's page has lost the player's cookies.
    void logoutActiveUser(std::function<void()> done = [] {});
    void invalidateActiveUser(std::function<void()> done = [] {});      // the server has ended the session
    void updateUser(const PellValue& data, const std::string& token);   // news of the same player
    void setCharacterToken(const std::string& token);
    void invalidateCharacterToken(const std::string& token);   // the game is asked for a new one
    void updateNotificationCount(int count, const std::string& type, const std::string& category);

    // Asks the server who plays and what is new, once a minute at most unless it is forced.
    void getUserAndGameInfo(bool isForced, const std::string& sessionToken = {});

    std::int64_t getExpiredId() const;   // whose session has ended, 0 when nobody's
    std::string getNameOf(std::int64_t id);

private:
    bool _setActiveUser(const PellValue& data, const std::string& token);
    bool _replace(PellUser next);
    void _clear(bool hasExpired, std::function<void()> done);
    void _played(const PellHttpResult& result, bool isForced, bool isNewPlay);
    void _readConfiguration(const PellValue& config);
    PellFields _getEventFields() const;
    void _announce(const char* event) { mAll.base.apiEvents.broadcast(event); }
    std::string _item(const char* name) const { return mAll.base.settings.pellDomain() + "." + name; }

    const Services mAll;
    bool mRegistersPlay = true;   // the next request counts as a play
    std::optional<PellUtils::Date> mLastRequest;
    // Counts logins and logouts. If it has changed since a request, the answer is about an earlier player.
    std::atomic<int> mLogin = 0;

    mutable std::mutex mMutex;               // guards what follows
    std::shared_ptr<const PellUser> mUser;   // never null
    std::string mCharacterToken;
    int mNotifications = 0;
    bool mHasGuildMessages = false;
};
