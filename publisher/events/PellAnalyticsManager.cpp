/*
 * Takes events from the game and from the library, completes their fields and distributes them to
 * the upload, the attribution service and the game's listener. addEvent and addAutoEvent both lead
 * to _add, which fetches the game's common properties from the main thread and then passes the
 * event to _route on the storage thread. _route drops events while mIsStarted is false, so start
 * has to come first. mMutex guards the two callbacks and the last known properties, which several
 * threads use, while analyticsDefaults keeps what later events need. Timers live on the main
 * thread and post their work to the storage thread.
 */
#include "publisher/events/PellAnalyticsManager.h"

#include "publisher/base/PellLog.h"

#include <algorithm>
#include <cstdlib>
#include <set>
#include <sstream>
#include <utility>

namespace {

constexpr double kCommonPropertiesTimeout = 5;   // seconds

// Collections whose events only the library may add.
const std::set<std::string> kAutoEvents = {"iap_attempts",   "iap_fails",    "iap_transactions", "installs",
                                           "invalid_states", "session_ends", "session_starts"};

// The attribution service's names for events.
const std::map<std::string, std::string> kAttributionNames = {{"installs", "install"},
                                                              {"session_starts", "session"}};

// These are the fields that _refreshPlayerInfo compares with the stored copy. A change in another
// field doesn't make a player_info event worth sending.
constexpr const char* kPlayerInfo[] = {
    "email",         "fb_email",       "fb_user_id",      "fb_username", "pell_user_id",
    "pell_username", "pell_join_date", "site_visitor_id", "twitter_id",  "usd_spent_on_zints"};

// The rest of such a collection's name is the service's token itself: "adjust.abc" is sent with
// the token "abc".
constexpr const char* kAdjustOnly = "adjust.";

}

PellAnalyticsManager::PellAnalyticsManager(PellBase& base, std::unique_ptr<PellAttributionClient> client)
    : mBase(base), mFields(base), mUpload(base), mAttribution(base.settings, std::move(client)),
      mSessions(base, mFields,
                [this](const PellFields& fields, const std::string& name) { addAutoEvent(fields, name); }) {
    // The configuration is read at each call, so a change of it takes effect without a restart.
    // Without the events, the two attribution fields are absent, not null.
    mFields.getAttributionFields = [this] {
        return _wantsAttributionEvents() ? mAttribution.getFields() : PellFields();
    };
}

// With "defer_analytics" set, somebody has to call start later, and events that arrive until then
// are dropped in _route. The broadcast goes out in both cases, and after start if it isn't
// deferred.
void PellAnalyticsManager::initialize() {
    mSessions.recordFirstRun();
    mFields.fixStaticFields();
    const bool isDeferred = mBase.settings["defer_analytics"].getBool();
    PellLog::debug("AnalyticsServices initialized, deferred: %@", isDeferred);
    if (!isDeferred)
        start();
    mBase.apiEvents.broadcast("native_analytics_initialized");
}

// A second call is refused while analytics run, but start works again after stop, which clears
// mIsStarted.
void PellAnalyticsManager::start() {
    if (mIsStarted)
        return PellLog::warning("Already starting AnalyticsServices, ignoring duplicate call");
    // Both services are on unless the configuration holds false for them, since a missing value
    // reads as true. mUpload.initialize isn't called when the upload is switched off.
    mIsUploading = mBase.remoteConfig.get("pellAnalytics").getBool(true) && mUpload.initialize();
    if (mBase.remoteConfig.get("adjust").getBool(true))
        mAttribution.initialize([this](const PellAttributionClient::Attribution& attribution) {
            // Moves the work to the storage thread, with its own copy of the attribution, because
            // the client's reference need not outlive the callback.
            mBase.storage.run([this, attribution] { _attributionChanged(attribution); });
        });
    // Delivers a link that was opened before the client ran. With no such link the text is empty
    // and the wrapper ignores it.
    mAttribution.setOpenURL(mOpenURL);
    // Must be set before the install event and the session below, because _route would drop their
    // events otherwise.
    mIsStarted = true;
    const bool canSend = mIsUploading || mAttribution.isInitialized();
    // If no service can take the event, or the mode isn't All, "install_fired" stays unset, so a
    // later start can still send the event.
    if (canSend && mFields.getMode() == PellEventFields::All &&
        !mBase.analyticsDefaults.get("install_fired").getBool()) {
        // The null fields make sure that these names are present. They win over common properties
        // with the same name, because _add keeps the event's own values, but give way to fields
        // that mFields collects.
        addAutoEvent({{"stub_field", 0},
                      {"utm_campaign", nullptr},
                      {"utm_content", nullptr},
                      {"utm_medium", nullptr},
                      {"utm_source", nullptr},
                      {"utm_term", nullptr}},
                     "installs");
        // Stored in the same transaction as the event, because the game may be killed at any time.
        mBase.storage.post([this] { mBase.analyticsDefaults.set("install_fired", true); });
    }
    // Starts the session now, so that the game's first events belong to it.
    if (mFields.getMode() != PellEventFields::None)
        mSessions.trackForegroundVisit(PellUtils::now());
    mBase.main.post([this] { _startTimers(); });
}

// Waiting events are deleted even if analytics weren't started. The rest runs once for each start.
// As mIsStarted is cleared before the session is closed, an event that closing it adds is dropped
// in _route.
void PellAnalyticsManager::stop(PellUtils::Date now) {
    mUpload.deleteEvents();
    if (!std::exchange(mIsStarted, false))
        return;
    mIsUploading = false;
    mAttribution.stop();
    mSessions.trackBackgroundVisit(now);
}

// Called by start and at each foreground visit. Assigning to the same two members means that one
// timer of each kind is held, however often this runs.
void PellAnalyticsManager::_startTimers() {
    mLengthTimer = mBase.main.every(PellSessions::kLengthInterval, [this] {
        // The time is taken when the timer fires, not when the storage thread gets to the task, so
        // a busy storage thread doesn't lengthen the session.
        mBase.storage.post([this, now = PellUtils::now()] { mSessions.updateSessionLength(now); });
    });
    mSendTimer = mBase.main.every(PellAnalyticsWrapper::kSendInterval,
                                  [this] { mBase.storage.post([this] { mUpload.sendEvents(); }); });
}

void PellAnalyticsManager::trackForegroundVisit() {
    _startTimers();
    // mIsStarted is tested inside the task, so it counts as it is when the task runs. A visit
    // before start needs no repeat, because start begins the session itself.
    mBase.storage.post([this, now = PellUtils::now()] {
        if (mIsStarted && mFields.getMode() != PellEventFields::None)
            mSessions.trackForegroundVisit(now);
    });
}

void PellAnalyticsManager::trackBackgroundVisit() {
    mLengthTimer.reset();
    mSendTimer.reset();
    // The session is closed before sending, so that events added by closing it can go out with
    // this batch.
    mBase.storage.post([this, now = PellUtils::now()] {
        mSessions.trackBackgroundVisit(now);
        mUpload.sendEvents();
    });
}

void PellAnalyticsManager::setCommonProperties(CommonProperties properties) {
    const std::lock_guard lock(mMutex);
    mCommonProperties = std::move(properties);
}

void PellAnalyticsManager::setAutoEventListener(EventListener listener) {
    const std::lock_guard lock(mMutex);
    mListener = std::move(listener);
}

// Returns the event's fields together with the common properties, but without those that _route
// adds on the storage thread. A refused event gives an empty map.
PellFields PellAnalyticsManager::addEvent(const PellFields& fields, const std::string& collection) {
    if (mFields.getMode() != PellEventFields::None && !mFields.isFiltered(collection) &&
        kAutoEvents.contains(collection)) {
        PellLog::warning("ANALYTICS WARNING: Ignoring addEvent for %@ since this is a pell-automatic event",
                         collection);
        return {};
    }
    return _add({collection, fields, false, PellUtils::now()});
}

void PellAnalyticsManager::addAutoEvent(const PellFields& fields, const std::string& collection) {
    if (mFields.getMode() == PellEventFields::None)
        return;
    if (mFields.isFiltered(collection))
        return PellLog::debug("suppressing filtered auto event: %@", collection);
    // The flag set here is what makes _route tell the game's listener about the event.
    _add({collection, fields, true, PellUtils::now()});
}

PellFields PellAnalyticsManager::_add(Event event) {
    // merge keeps values that are there already, so the event wins over a common property: level 3
    // in the event and level 2 in the properties give 3.
    event.fields.merge(_collectCommonProperties());
    // Copied before the event is moved into the task, which may run on another thread.
    PellFields sent = event.fields;
    mBase.storage.run([this, event = std::move(event)] { _route(event); });
    return sent;
}

// On the storage thread, this waits for the main thread, which answers in its next frame. So the library's
// first events have these properties, too, because the game has set its callback by then.
PellFields PellAnalyticsManager::_collectCommonProperties() {
    const std::optional<PellFields> fresh = mBase.main.ask<PellFields>(kCommonPropertiesTimeout, [this] {
        CommonProperties ask;
        {
            // The lock covers just the copy. The game's callback runs without it, so it may call
            // setCommonProperties itself without a deadlock.
            const std::lock_guard lock(mMutex);
            ask = mCommonProperties;
        }
        return ask ? ask() : PellFields();
    });
    const std::lock_guard lock(mMutex);
    // An empty answer also replaces the last properties. They stay just when no answer came, after
    // the timeout or because the main thread is closed.
    if (fresh)
        mLastProperties = *fresh;
    else if (!mBase.main.isClosed())
        PellLog::warning("Timed out while attempting to get game common properties, using stale ones");
    // The warning goes into a copy, so it doesn't stick to the stored properties. Emptiness is
    // tested first: a timeout with nothing stored gives "empty_common_props", and one with older
    // properties gives "stale_common_props".
    PellFields properties = mLastProperties;
    if (properties.empty())
        properties["pell_warning"] = "empty_common_props";
    else if (!fresh)
        properties["pell_warning"] = "stale_common_props";
    return properties;
}

void PellAnalyticsManager::_route(Event event) {
    const std::string& collection = event.collection;
    if (!mIsStarted)
        return;
    PellLog::debug("adding event to collection %@", collection);
    if (collection.empty() || collection.starts_with("swrve.") || collection.starts_with("strata."))
        return PellLog::warning("Custom SWRVE|STRATA|KEEN events no longer supported: %@ not sent",
                                collection);
    PellFields fields = mFields.collect();
    // The storage thread may get here seconds after the event was added, so the collected time is
    // replaced. If mFields leaves the time out, it isn't added.
    if (fields.contains("event_time"))
        fields["event_time"] = PellUtils::utcFormattedISODate(event.date);   // when it was added
    // Here the collected fields win over the event's, which include the common properties by now.
    // A game therefore can't replace event_time or another collected field with its own value.
    fields.merge(event.fields);
    _adoptServerVersion(fields);
    if (collection == "player_info" && !_refreshPlayerInfo(fields))
        return PellLog::debug("player_info fields did not change. not firing event");
    // Installs and session starts go on to the upload as well, whereas an "adjust." event ends at
    // the attribution service.
    if (const auto name = kAttributionNames.find(collection); name != kAttributionNames.end())
        mAttribution.sendEvent(name->second, fields);
    if (collection.starts_with(kAdjustOnly))
        return mAttribution.sendEventToken(collection.substr(std::string_view(kAdjustOnly).size()), fields);
    // Events that returned above, such as an unchanged player_info, don't replace the stored id.
    if (const auto id = fields.find("device_event_id"); id != fields.end())
        mBase.analyticsDefaults.set("previous_device_event_id", id->second);
    if (mIsUploading)
        mUpload.addEvent(collection, fields);
    const std::lock_guard lock(mMutex);
    // The listener is copied into the task and called without the lock, so it may set another
    // listener. It also hears of events when the upload is off.
    if (event.isAuto && mListener)
        mBase.main.post([listener = mListener, collection, fields] { listener(collection, fields); });
}

// The first event that has the version of the game's server also sets "first_server_version".
void PellAnalyticsManager::_adoptServerVersion(PellFields& fields) {
    // The field must be present and null. If it is absent, it isn't added. For example, null with
    // a server_version of "2.1" becomes "2.1" in this event and in the stored defaults.
    const auto first = fields.find("first_server_version");
    const auto current = fields.find("server_version");
    if (first == fields.end() || !first->second.isNull() || current == fields.end() ||
        current->second.isNull())
        return;
    first->second = PellValue(current->second);
    mBase.analyticsDefaults.set("first_server_version", first->second);
}

// Adds everything that is known about the player. Returns false if nothing is new, so the event isn't needed.
bool PellAnalyticsManager::_refreshPlayerInfo(PellFields& fields) {
    // With a stored fb_username "a" and twitter_id "t", an event that gives fb_username "b" counts
    // as changed and leaves with "b" and "t". Names that are neither stored nor given are added as
    // null.
    PellFields known = mBase.analyticsDefaults.get("player_info").getMap();
    fields["pell_join_date"] = mFields.get("pell_join_date");
    bool hasChanged = false;
    for (const char* name : kPlayerInfo) {
        PellValue& stored = known[name];
        const auto given = fields.find(name);
        // isSameAs ignores the kind of number, so a stored 1 and a given 1.0 aren't a change. The
        // loop goes on after a change, because it also fills in the remaining fields.
        if (given != fields.end() && !given->second.isSameAs(stored)) {
            stored = given->second;
            hasChanged = true;
        }
        fields[name] = stored;
    }
    mBase.analyticsDefaults.set("player_info", std::move(known));
    return hasChanged;
}

// For a name in both sets, the common property stays here, while in _route the collected value
// does.
PellFields PellAnalyticsManager::getAllFields() {
    PellFields fields = _collectCommonProperties();
    fields.erase("pell_warning");   // only events have it
    fields.merge(mFields.collect());
    return fields;
}

void PellAnalyticsManager::updateServerTime(const std::string& time, const std::string& ip) {
    mBase.analyticsDefaults.set("external_ip_address", ip);
    const std::optional<PellUtils::Date> server = PellUtils::dateFromFormattedServerUTCTime(time);
    if (!server) {
        PellLog::debug("problem parsing server time: %@", time);
        // Removes the skew of an earlier answer, so that no outdated value stays behind.
        return mBase.analyticsDefaults.remove("time_skew");
    }
    // Positive if the device's clock is ahead. A lead of 400000 milliseconds gives 400, which is
    // above 300 and adds an event without a filter. 4000 seconds also add the filter "time_skew".
    // Exactly 300 is still tolerated.
    const std::int64_t skew = (PellUtils::now() - *server) / 1000;
    mBase.analyticsDefaults.set("time_skew", skew);
    constexpr std::int64_t kTolerated = 300, kUseless = 3900;   // seconds
    if (std::abs(skew) > kTolerated)
        invalidStateEvent("bad_timestamp", std::abs(skew) > kUseless ? "time_skew" : "");
}

// The mode is tested here, too, because otherwise the filter would be stored although no event
// follows. The filter is stored first, so it is in place when the event's fields are collected.
void PellAnalyticsManager::invalidStateEvent(const std::string& reason, const std::string& filter) {
    if (mFields.getMode() == PellEventFields::None)
        return;
    if (!filter.empty())
        addFilterType(filter);
    addAutoEvent({{"reason", reason}}, "invalid_states");
}

void PellAnalyticsManager::addFilterType(const std::string& name) {
    // The comma isn't allowed because it separates the names in the stored text.
    constexpr const char* kAllowed = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_";
    if (name.empty() || name.find_first_not_of(kAllowed) != std::string::npos)
        return PellLog::debug("filter must be alpha_numeric");
    // The set sorts the names and removes duplicates: adding "bot" to "cheater,time_skew" stores
    // "bot,cheater,time_skew", and adding it again changes nothing.
    std::set<std::string> names = {name};
    std::istringstream stored(mBase.analyticsDefaults.get("filter_type").getText());
    for (std::string other; std::getline(stored, other, ',');)
        names.insert(other);
    std::string list;
    for (const std::string& filter : names)
        list += (list.empty() ? "" : ",") + filter;
    mBase.analyticsDefaults.set("filter_type", list);
}

void PellAnalyticsManager::setPushToken(const std::string& token) {
    mBase.storage.post([this, token] { mAttribution.setPushToken(token); });
}

void PellAnalyticsManager::processDeepLink(const std::string& url) {
    mBase.storage.post([this, url] {
        // Kept for start, because the wrapper ignores links until it is initialized.
        mOpenURL = url;
        mAttribution.setOpenURL(url);
    });
}

// The event has to be switched on explicitly, while "adjust" counts as on if it is missing. An
// empty configuration therefore gives false.
bool PellAnalyticsManager::_wantsAttributionEvents() const {
    return mBase.remoteConfig.get("adjust_attribution_event").getBool() &&
           mBase.remoteConfig.get("adjust").getBool(true);
}

// If the publisher's configuration isn't there yet, the event waits for it.
void PellAnalyticsManager::_attributionChanged(const PellAttributionClient::Attribution& attribution) {
    // The lower-case copy serves the search alone, and the notice keeps the original spelling. The
    // network "Facebook Installs" gives the channel "Facebook Installs::facebook", whatever the
    // campaign is, while "Organic" with the campaign "spring" gives "Organic::spring".
    std::string network = attribution.network;
    std::transform(network.begin(), network.end(), network.begin(),
                   [](unsigned char c) { return std::tolower(c); });
    const bool isFacebook = network.find("facebook") != std::string::npos;
    const std::string campaign = isFacebook ? "facebook" : attribution.campaign;
    const std::string notice =
        PellValue(PellFields{{"acquisitionChannel", attribution.network + "::" + campaign},
                             {"adjAttrActivityKind", ""},
                             {"adjAttrAdgroup", isFacebook ? "facebook" : attribution.adgroup},
                             {"adjAttrCampaign", campaign},
                             {"adjAttrCreative", attribution.creative},
                             {"adjAttrNetwork", attribution.network},
                             {"adjAttrTrackerName", attribution.trackerName},
                             {"adjAttrTrackerToken", attribution.trackerToken}})
            .print();
    // A notice that can't go out now is stored under one key, so a newer one replaces it.
    if (mBase.remoteConfig.get("initialized").getBool() && _wantsAttributionEvents())
        mBase.apiEvents.broadcast("adjust_attribution_changed", notice);
    else
        mBase.analyticsDefaults.set("adjust_attribution_event", notice);
}

void PellAnalyticsManager::remoteConfigLoaded() {
    mBase.storage.run([this] {
        const std::string notice = mBase.analyticsDefaults.get("adjust_attribution_event").getText();
        // Removed before the decision, so a stored notice is broadcast at most once, and one that
        // the configuration doesn't want is discarded.
        mBase.analyticsDefaults.remove("adjust_attribution_event");
        if (!notice.empty() && _wantsAttributionEvents())
            mBase.apiEvents.broadcast("adjust_attribution_changed", notice);
    });
}

void PellAnalyticsManager::updatePanelClosesEvent(const PellValue& payload) {
    // A name missing from the payload reads as null, so it arrives as empty text or a null value.
    mPanelCloses.update(payload["event"].getText(), payload["value"], payload["type"].getText());
}

void PellAnalyticsManager::notifyPanelOpened() {
    mPanelCloses.setIfEmpty("panel_opened_time_local", PellUtils::utcFormattedISODate());
}

// Nothing is sent if no fields were gathered. The event takes the automatic path, so the mode and
// the filters apply and the listener hears of it.
void PellAnalyticsManager::sendPanelClosesEvent() {
    if (const PellFields fields = mPanelCloses.pop(); !fields.empty())
        addAutoEvent(fields, mPanelCloses.getName());
}
