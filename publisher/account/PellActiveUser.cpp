/*
 * Keeps the current player as an immutable object and swaps it whole for each login, logout,
 * server answer or return from another game. These changes go through _replace(), which saves the
 * player, informs the other managers and announces what is different. A play request asks the
 * server who the player is, and _played() turns its answer into an update, a switch of player or
 * the end of the session. `mLogin` ties requests to a session, so that late answers can't bring
 * back an earlier player. Changes belong on the storage thread, while the mutex lets other threads
 * read.
 */
#include "publisher/account/PellActiveUser.h"

#include "publisher/base/PellEncoding.h"
#include "publisher/base/PellLog.h"

#include <utility>

namespace {

// This item has no domain prefix, unlike those that are named by _item().
constexpr const char* kExpired = "session_expired";
constexpr const char* kGuildMessages = "notifications.guild";
constexpr const char* kNotifications = "notifications.summary";

// The id is a number here on purpose: when this data is read back from the shared store,
// _setActiveUser() takes it as it is, without building it again.
PellValue guestUserData(const PellSettings& settings) {
    const std::string pictures = "http://" + settings["content_domain"].getText();
    return PellFields{{"username", "Guest"},
                      {"id", 0},
                      {"points", 0},
                      {"points_away", 50},
                      {"avatar_url", pictures + "/assets/avatars/defaults/headbot.jpg"},
                      {"chat_avatar_url", pictures + "/assets/avatars/defaults_chat_sized/headbot.jpg"},
                      {"levelbug_url", pictures + "/images/presentation/levelbug/levelbug1.gif"},
                      {"banned", 0},
                      {"premium", false}};
}

// A missing or unreadable date becomes null, so that events don't carry an invented one.
PellValue isoDateOrNull(const PellValue& serverTime) {
    const auto date = PellUtils::dateFromFormattedServerUTCTime(serverTime.getText());
    return date ? PellValue(PellUtils::utcFormattedISODate(*date)) : PellValue();
}

}

// Other parts reach the player through the callbacks that are set here, so they need no reference
// to this class. The token starts empty, which makes the first real token count as a change.
PellActiveUser::PellActiveUser(const Services& services)
    : mAll(services),
      mUser(std::make_shared<PellUser>(PellUser{0, guestUserData(services.base.settings), ""})) {
    mAll.analytics.fields().getUserFields = [this] { return _getEventFields(); };
    mAll.cookies.getActiveUser = mAll.statistics.getActiveUser = [this] { return getId(); };
    mAll.base.http.getLogin = [this] { return mLogin.load(); };
    mAll.base.http.onInvalidSession = [this](int login) {
        mAll.base.storage.post([this, login] {
            // The check runs on the storage thread, where logins are counted. If two requests of
            // login 3 both report an invalid session, the first one ends it and raises the count,
            // so the second does nothing.
            if (login == mLogin)
                invalidateActiveUser();
        });
    };
}

std::string PellActiveUser::getGuestToken(const PellSettings& settings) {
    return settings["guest_auth_token"].getText("Rzudi_Ltlt_Lwzs_Osfpk");
}

// The caller gets its own reference to an object that doesn't change. It stays valid after a
// switch of player, but then describes the earlier one. Code that needs several values of one
// player should call this once and keep the result.
std::shared_ptr<const PellUser> PellActiveUser::get() const {
    const std::lock_guard lock(mMutex);
    return mUser;
}

std::string PellActiveUser::getCharacterToken() const {
    const std::lock_guard lock(mMutex);
    return mCharacterToken;
}

int PellActiveUser::getNotificationCount() const {
    const std::lock_guard lock(mMutex);
    return mNotifications;
}

bool PellActiveUser::hasUnreadGuildMessages() const {
    const std::lock_guard lock(mMutex);
    return mHasGuildMessages;
}

// The version that the server reports wins. The one that was stored on the device is used only if
// the server's data has none.
PellConsent::User PellActiveUser::getConsentUser() const {
    const std::shared_ptr<const PellUser> user = get();
    return {
        user->id, user->data["accepted_privacy_policy"].getBool(),
        user->data["parent_email_required"].getBool(),
        user->data["accepted_privacy_policy_version"].getInteger(mAll.consent.getAcceptedVersion(user->id))};
}

PellFields PellActiveUser::_getEventFields() const {
    const std::shared_ptr<const PellUser> user = get();
    PellValue acceptedAt = isoDateOrNull(user->data["privacy_policy_accepted_at"]);
    // The time that was recorded on the device only fills in for a missing server date.
    if (const PellValue local = mAll.consent.getAcceptedAt(user->id); acceptedAt.isNull() && local.isNumber())
        acceptedAt = PellUtils::utcFormattedISODate(local.getInteger());
    const PellValue& spent = user->data["spent_on_zints"];
    const std::string visitor = mAll.cookies.getSiteVisitorId();
    return {{"pell_plus", user->data["premium"].getBool()},
            {"pell_user_id", user->id},
            {"pell_username", user->getName()},
            {"pell_join_date", isoDateOrNull(user->data["join_date"])},
            {"privacy_policy_version", getConsentUser().acceptedVersion},
            {"privacy_policy_accepted_at", acceptedAt},
            {"usd_spent_on_zints", spent.isNumber() ? PellValue(spent.getNumber()) : PellValue()},
            {"site_visitor_id", visitor.empty() ? PellValue() : PellValue(visitor)}};
}

// Sets the members directly and announces nothing, because these are the values that the last run
// ended with. A different count in the player's data is announced later by
// updateNotificationCount().
void PellActiveUser::loadNotifications() {
    const std::lock_guard lock(mMutex);
    mNotifications = int(mAll.base.globalDefaults.get(kNotifications).getInteger());
    mHasGuildMessages = mAll.base.globalDefaults.get(kGuildMessages).getBool();
}

bool PellActiveUser::loadActiveUser() {
    // The cookies have to be in place before the request at the end, since the server can
    // recognise the player by them.
    mAll.cookies.copyCookiesFromKeyStore();
    bool hasChanged = false;
    if (mAll.shared.isAvailable()) {   // otherwise the player is known only until the game ends
        const std::string known = mAll.shared.getItem(_item("user_data"));
        // Missing or unreadable data becomes null and so leads to a guest, not to an error.
        const PellValue data = PellValue::parse(known).value_or(PellValue());
        hasChanged = _setActiveUser(data, "");
        setCharacterToken(mAll.shared.getItem(_gameItem("character_token")));
    } else if (isGuest()) {
        // Without the shared store, a player who has logged in during this run is kept. A guest is
        // set again, which also provides the guest's token.
        _setActiveUser({}, "");
    }
    getUserAndGameInfo(false);
    return hasChanged;
}

// Data without an id means a guest. With an empty token, the player keeps their last one in this game.
bool PellActiveUser::_setActiveUser(const PellValue& data, const std::string& token) {
    const bool isKnown = data["id"].isNumber();
    const std::int64_t id = data["id"].getInteger();
    const std::shared_ptr<const PellUser> before = get();
    // For the same player the token in memory is kept, otherwise the one saved for the new id is
    // read. A switch from 7 to 9 without a token thus looks up the item that ends in
    // "game_auth_token.9". For a guest, _replace() overrides the result.
    const std::string last =
        id == before->id ? before->gameAuthToken : mAll.shared.getItem(_gameAuthTokenItem(id));
    return _replace({id, isKnown ? data : guestUserData(mAll.base.settings), token.empty() ? last : token});
}

// The new data replaces the old as a whole, so a field that the server leaves out is gone
// afterwards. Only the id is carried over, and an empty token keeps the current one.
void PellActiveUser::updateUser(const PellValue& data, const std::string& token) {
    PellFields fields = data.getMap();
    fields["id"] = getId();   // the server may leave it out, but the next start needs it
    _replace({getId(), std::move(fields), token.empty() ? get()->gameAuthToken : token});
}

// Returns true if the player has changed.
bool PellActiveUser::_replace(PellUser next) {
    if (next.id == 0)
        next.gameAuthToken = getGuestToken(mAll.base.settings);
    const auto user = std::make_shared<const PellUser>(std::move(next));
    std::shared_ptr<const PellUser> before = user;
    {
        // Only the swap is locked. Everything below calls functions that lock the same mutex, and
        // it isn't recursive, so holding it longer would block this thread forever. After the
        // swap, `before` holds the previous player.
        const std::lock_guard lock(mMutex);
        before.swap(mUser);
    }
    PellLog::debug("Set active user: id=%@", user->id);
    mAll.base.store.run("REPLACE INTO PellUser VALUES (?, ?)", {user->id, user->getName()});
    mAll.shared.setItem(_item("user_data"), user->data.print());
    // Data without a count sets it to 0, so one player's notifications don't stay for the next.
    updateNotificationCount(int(user->data["notifications_count"].getInteger()), "summary", "");
    const bool hasChanged = user->id != before->id;
    if (hasChanged) {
        ++mLogin;
        // A new player's first request counts as a play, even if this run has already registered
        // one. Becoming a guest leaves the flag as it was.
        mRegistersPlay = mRegistersPlay || user->id != 0;
        // Only a guest's statistics move to the new player. A switch from 7 to 9 leaves those of 7
        // where they are. They are converted before the sending starts, so that they can go out
        // under the new id.
        if (before->id == 0) {
            mAll.statistics.convertGuestStatisticsToUser(user->id);
            mAll.statistics.sendDirtyStatsToServer();
        }
        // The new token is already in place here, so a game that reads it on this event doesn't
        // get the previous player's.
        _announce("PELL_API_EVENT_USER_CHANGED");
    }
    mAll.cookies.validateRememberMe(user->id);
    // The token can also change for the same player, so this doesn't depend on `hasChanged`. It is
    // saved per player, for _setActiveUser() to find later.
    if (user->gameAuthToken != before->gameAuthToken) {
        mAll.shared.setItem(_gameAuthTokenItem(user->id), user->gameAuthToken);
        _announce("PELL_API_EVENT_GAME_AUTH_TOKEN_CHANGED");
    }
    return hasChanged;
}

void PellActiveUser::updateNotificationCount(int count, const std::string& type,
                                             const std::string& category) {
    bool hasChanged = false;
    {
        const std::lock_guard lock(mMutex);
        // std::exchange() stores the new value and returns the old one for the comparison. Guild
        // messages only count as present or not: going from 0 to 3 is a change, going from 3 to 5
        // isn't. Other types change nothing.
        if (type == "summary")
            hasChanged = std::exchange(mNotifications, count) != count;
        else if (type == "chat" && category == "guild")
            hasChanged = std::exchange(mHasGuildMessages, count > 0) != (count > 0);
    }
    if (hasChanged)
        _announce("PELL_API_EVENT_NOTIFICATION_COUNT_UPDATED");
    mAll.base.globalDefaults.set(kGuildMessages, hasUnreadGuildMessages());
    mAll.base.globalDefaults.set(kNotifications, getNotificationCount());
}

void PellActiveUser::setCharacterToken(const std::string& token) {
    {
        const std::lock_guard lock(mMutex);
        mCharacterToken = token;
    }
    mAll.shared.setItem(_gameItem("character_token"), token);
    // The page gets the token even if it is the same, because it may have asked for it.
    mAll.base.main.post([this] { mAll.panel.broadcastCharacterToken(); });
}

void PellActiveUser::invalidateCharacterToken(const std::string& token) {
    const std::string current = getCharacterToken();
    // A late complaint about token A must not delete token B, which the game has set meanwhile. An
    // empty token names none, so the current one is kept while the game is asked for another.
    if (!token.empty() && !current.empty() && current != token)
        return PellLog::debug("Character token invalidated, but we already have a new one, ignoring.");
    if (!token.empty())
        setCharacterToken("");
    _announce("PELL_API_EVENT_CHARACTER_TOKEN_REQUEST");
}

void PellActiveUser::loginActiveUser(const PellValue& message) {
    mAll.shared.setItem(kExpired, "");
    // The rest waits for the copy, so that the key store has the new session's cookies before the
    // player changes.
    mAll.cookies.copyCookiesToKeyStore([this, message] {
        // _replace() only counts a change of id. Counting here too makes earlier answers outdated
        // when the same player logs in again.
        ++mLogin;
        _setActiveUser(message["data"], message["token"].getText());
        // Forced, because a request less than a minute ago was about the session before this
        // login. The event below doesn't wait for the answer.
        getUserAndGameInfo(true, message["data"]["session_token"].getText());
        _announce("PELL_API_EVENT_LOGIN_COMPLETE");
    });
}

// The event is sent even if the player was a guest already, and without waiting for the cookies.
// `done` tells when those are gone.
void PellActiveUser::logoutActiveUser(std::function<void()> done) {
    _clear(false, std::move(done));
    _announce("PELL_API_EVENT_USER_LOGOUT");
}

void PellActiveUser::invalidateActiveUser(std::function<void()> done) { _clear(true, std::move(done)); }

void PellActiveUser::_clear(bool hasExpired, std::function<void()> done) {
    ++mLogin;   // answers to earlier requests are about the old session
    // Read before the player is replaced, because the id is 0 afterwards. If the session of player
    // 7 expires, the item names 7 for getExpiredId(). A logout, or a guest, empties it.
    const std::int64_t id = hasExpired ? getId() : 0;
    mAll.shared.setItem(kExpired,
                        id == 0 ? "" : PellValue(PellFields{{"expired", "true"}, {"user_id", id}}).print());
    _setActiveUser({}, "");   // before the cookies are deleted, because the game may end meanwhile
    mAll.cookies.clearSessionCookies(std::move(done));
}

std::int64_t PellActiveUser::getExpiredId() const {
    return PellValue::parse(mAll.shared.getItem(kExpired)).value_or(PellValue())["user_id"].getInteger();
}

// Finds players who have been active in this game before, because _replace() records each of them.
// Unknown ids give an empty name.
std::string PellActiveUser::getNameOf(std::int64_t id) {
    const PellFields user = mAll.base.store.first("SELECT username FROM PellUser WHERE id = ?", {id});
    return user.empty() ? "" : user.at("username").getText();
}

void PellActiveUser::getUserAndGameInfo(bool isForced, const std::string& sessionToken) {
    PellBase& base = mAll.base;
    constexpr PellUtils::Date kPause = 60'000;   // milliseconds
    const PellUtils::Date now = PellUtils::now();
    if (base.settings.pellURL().empty())
        return PellLog::debug("No domain is set, so the server isn't asked about the player");
    // A pending play ignores the pause, as does a forced call. Otherwise a call 59,999 ms after
    // the last request is dropped, and one after 60,000 ms goes through.
    if (!isForced && !mRegistersPlay && mLastRequest && now - *mLastRequest < kPause)
        return PellLog::debug("Not verifying session, too soon");
    mLastRequest = now;
    // The request takes the flag with it, so that a second one doesn't register the same play.
    // _played() gives it back if the request fails.
    const bool isNewPlay = std::exchange(mRegistersPlay, false);
    std::string url =
        base.settings.pellURL() + "/games/play_mobile.json?game_id=" + std::to_string(base.settings.gameId());
    if (isNewPlay)
        url += "&register_gameplay=true";
    if (!sessionToken.empty())
        url += "&session_token=" + PellUtils::encodeURIComponent(sessionToken);
    base.http.submit(base.http.makeRequest(url), [this, isNewPlay](const PellHttpResult& result) {
        // The answer is handled on the storage thread, which owns the flags and the player's
        // changes.
        mAll.base.storage.post([this, result, isNewPlay] { _played(result, isNewPlay); });
    });
}

// Asks again after a pause. Without a network, the next request waits until it is back.
void PellActiveUser::_retry() {
    constexpr double kPause = 10;   // seconds
    PellBase& base = mAll.base;
    // The retry comes after 10 seconds, within the pause of 60, and would be dropped if the time
    // of the failed request were kept.
    mLastRequest.reset();   // without an answer, the next request isn't too soon
    // Once the loss is recorded, the network timer of PellAccount sees the return and asks again,
    // so no retry is planned here.
    if (!base.reachability.isConnected())
        base.reachability.hasComeBack();   // records the loss, so that the return is noticed
    else if (!std::exchange(mWillRetry, true))
        base.main.after(kPause, [this] {
            mAll.base.storage.post([this] {
                mWillRetry = false;
                getUserAndGameInfo(false);
            });
        });
}

void PellActiveUser::_played(const PellHttpResult& result, bool isNewPlay) {
    // The callback for invalid sessions, set in the constructor, deals with this case.
    if (result.outcome == PellHttpResult::InvalidSession)
        return;
    if (result.outcome == PellHttpResult::Refused || !result.json.isMap()) {   // perhaps an error page
        // The old value is kept as well, because a login during the request may have set it for
        // another player.
        mRegistersPlay = mRegistersPlay || isNewPlay;
        return _retry();
    }
    const PellValue& json = result.json;
    PellLog::debug("play request complete: %@", result.status);
    // The server's time and the settings don't depend on the player, so they are used even if the
    // login has changed.
    mAll.analytics.updateServerTime(json["time"].getText(), json["ip"].getText());
    if (json["config"].isMap())
        _readConfiguration(json["config"]);
    const PellValue user = json["user_info"];
    // An answer without an id is taken to be about the current player. With player 7 active, id 0
    // ends the session, 9 switches to that player, and 7 or no id at all updates the data or the
    // token.
    const std::int64_t id = user["id"].getInteger(getId());
    const std::string token = json["auth_token"].getText();
    if (result.login != mLogin) {
        PellLog::debug("The player has changed since the play request, so its answer about them is ignored");
    } else if (id == 0 && !isGuest()) {
        invalidateActiveUser();
    } else if (id != getId()) {   // the server has recognised another player by a cookie
        mAll.shared.setItem(kExpired, "");
        _setActiveUser(user, token);
    } else if (user.isMap() || !token.empty()) {
        // If only a token has come, the current data is passed again, because updateUser() would
        // otherwise replace it with nothing.
        updateUser(user.isMap() ? user : get()->data, token);
    }
    // This follows the decision above, because statistics and events ask for the current player
    // through the callbacks of the constructor.
    mAll.statistics.updateStatistics(json["statistics"], json["badges"]);
    mAll.analytics.playerInfoEvent();
    mAll.base.main.post([this, fingerprint = json["panel_fingerprint"].getText()] {
        mAll.panel.startUp();
        mAll.panel.userHasLoaded();
        mAll.panel.setLatestFingerprint(fingerprint);
        // No question about consent appears over an open panel. The player is read when this runs
        // on the main thread, so a change in between is respected.
        if (!mAll.panel.isOpen())
            mAll.consent.check(getConsentUser());
    });
}

// The publisher can change these settings at any time. Each has a default.
void PellActiveUser::_readConfiguration(const PellValue& config) {
    PellUserDefaults& remote = mAll.base.remoteConfig;
    remote.set("initialized", 1);
    // A setting that is missing from the answer goes back to its default and doesn't keep its last
    // value. These five count as on unless the server turns them off.
    for (const char* name : {"keen", "swrve", "persistent_webview", "adjust", "adx"})
        remote.set(name, config[name].getBool(true));
    for (const char* name : {"gdpr_target_registered", "gdpr_target_guests", "adjust_attribution_event"})
        remote.set(name, config[name].getBool());
    remote.set("panel_reload_delay_minutes", config["panel_reload_delay_minutes"].getInteger(120));
    remote.set("gdpr_policy_version", config["gdpr_policy_version"].getInteger());
    // Comes last, so that the analytics find the complete settings.
    mAll.analytics.remoteConfigLoaded();
}
