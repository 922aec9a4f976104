#pragma once

#include "publisher/account/PellConsent.h"
#include "publisher/account/PellCookieManager.h"
#include "publisher/account/PellStatisticsManager.h"
#include "publisher/events/PellAnalyticsManager.h"

#include <functional>
#include <mutex>
#include <optional>
#include <string>

// Who plays: a guest, whose id is 0, or somebody with an account. Any thread may ask; what changes him runs
// on the storage thread, unless it says otherwise, and the game hears of it.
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

    std::int64_t getId() const;
    std::string getUsername() const { return getProperty("username").getText("Guest"); }
    bool isGuest() const { return getId() == 0; }
    PellValue getProperty(const std::string& name) const;   // as the publisher's server has it
    std::string getGameAuthToken() const;                   // for the game's own server
    std::string getCharacterToken() const;                  // of the game, for the panel's chat
    int getNotificationCount() const;
    bool hasUnreadGuildMessages() const;
    PellConsent::User getConsentUser() const;

    void loadNotifications();   // of the last run
    bool loadActiveUser();      // from what the publisher's games share; true when it is another one
    void loginActiveUser(const PellValue& message);   // of the panel: "data" and "token"
    // What is done is told on the storage thread: until then the panel's page still has his cookies.
    void logoutActiveUser(std::function<void()> done = [] {});
    void invalidateActiveUser(std::function<void()> done = [] {});   // the server knows him no more
    void updateUserData(const PellValue& data);
    void setGameAuthToken(const std::string& token, std::int64_t user);
    void setCharacterToken(const std::string& token);
    void invalidateCharacterToken(const std::string& token);   // the game is asked for a new one
    void updateNotificationCount(int count, const std::string& type, const std::string& category);

    // Asks the server who he is and what is new: once a minute at most, unless it must.
    void getUserAndGameInfo(bool isForced, const std::string& sessionToken = {});

    std::int64_t getExpiredId() const;   // whose session has ended, 0 when nobody's
    std::string getNameOf(std::int64_t id);

private:
    bool _setActiveUser(PellValue data, const std::string& token);
    void _clear(bool hasExpired, std::function<void()> done);
    void _played(const PellHttpResult& result, bool isForced, bool isNewPlay);
    void _readConfiguration(const PellValue& config);
    PellFields _getEventFields() const;
    void _announce(const char* event) { mAll.base.apiEvents.broadcast(event); }
    std::string _item(const char* name) const { return mAll.base.settings.pellDomain() + "." + name; }

    const Services mAll;
    bool mRegistersPlay = true;   // the next request counts as a play
    std::optional<PellUtils::Date> mLastRequest;

    mutable std::mutex mMutex;   // guards what follows
    std::int64_t mId = 0;
    PellValue mData;
    std::string mGameAuthToken, mCharacterToken;
    int mNotifications = 0;
    bool mHasGuildMessages = false;
};
