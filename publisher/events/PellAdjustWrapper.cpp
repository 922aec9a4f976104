/*
 * Turns the publisher's settings into a running attribution client and hands it events, push
 * tokens and opened links. Nothing reaches the client until initialize has found both event
 * tokens, an app token and a known environment. mIsInitialized is the gate that the sending
 * methods and getFields test first, and because initialize gives up when there is no client, a set
 * flag also means that mClient isn't null. stop closes the gate but keeps the tokens and the
 * client, so a later initialize opens it again without a second start. Events leave through
 * sendEventToken, where toCustomData cuts down their fields.
 */
#include "publisher/events/PellAdjustWrapper.h"

#include "publisher/base/PellLog.h"

#include <set>
#include <utility>

namespace {

// No other field is sent to the service.
const std::set<std::string> kCustomParamKeys = {"device_event_id",
                                                "player_id",
                                                "site_visitor_id",
                                                "event_time_offset",
                                                "event_time",
                                                "first_play_time_offset",
                                                "first_play_time",
                                                "num_sessions",
                                                "days_played",
                                                "days_retained",
                                                "device_type",
                                                "client_os_type",
                                                "client_os_version",
                                                "country_code",
                                                "lang_code",
                                                "data_connection_type",
                                                "ip_address",
                                                "external_ip_address",
                                                "pell_user_id",
                                                "pell_username",
                                                "pell_plus",
                                                "usd_spent_on_zints",
                                                "gamecenter_id",
                                                "gamecenter_alias",
                                                "session_id",
                                                "idfa",
                                                "google_ad_id",
                                                "ad_tracking",
                                                "client_version",
                                                "dev_client_version",
                                                "first_client_version",
                                                "first_sdk_version",
                                                "sdk_version",
                                                "pkg_src",
                                                "time_skew",
                                                "bundle_id",
                                                "is_from_background",
                                                "utm_source",
                                                "utm_medium",
                                                "utm_term",
                                                "utm_content",
                                                "utm_campaign",
                                                "hard_currency_balance",
                                                "hard_currency_bought",
                                                "hard_currency_spent",
                                                "hard_currency_earned",
                                                "soft_currency_balance",
                                                "soft_currency_bought",
                                                "soft_currency_spent",
                                                "soft_currency_earned",
                                                "soft_currency_2_balance",
                                                "soft_currency_2_bought",
                                                "soft_currency_2_spent",
                                                "soft_currency_2_earned",
                                                "ab_test",
                                                "player_level",
                                                "tutorial_completed",
                                                "server_player_id",
                                                "filter_type",
                                                "game_username",
                                                "google_play_services_id",
                                                "google_play_services_alias",
                                                "legacy_user",
                                                "hard_currency_change",
                                                "soft_currency_change",
                                                "type",
                                                "discount_percent",
                                                "context_of_offer"};

// Works on its own copy, so the caller's map keeps the other fields for its further use. Names
// must match exactly: given player_id and twitter_id, the text holds player_id alone, since
// twitter_id isn't in the list. If nothing is left, the result is the JSON of an empty map, not an
// empty text.
std::string toCustomData(PellFields fields) {
    std::erase_if(fields, [](const auto& field) { return !kCustomParamKeys.contains(field.first); });
    return PellValue(std::move(fields)).print();
}

}

// The checks come before the first change to a member, so a missing token or an unknown
// environment leaves the wrapper as it was. It may be called again after stop.
void PellAdjustWrapper::initialize(std::function<void(const PellAttributionClient::Attribution&)> changed) {
    if (!mClient)
        return;
    PellLog::debug("AdjustWrapper - initialize");
    std::map<std::string, std::string> tokens;
    for (const std::string event : {"install", "session"}) {
        // A setting that isn't text reads as empty here, so the check below catches it as well.
        tokens[event] = mSettings["adjust." + event].getText();
        if (tokens[event].empty())
            return PellLog::warning(
                "AdjustWrapper - missing token for event: %@. Failed to initialize adjust.", event);
    }
    const std::string appToken = mSettings["adjust.app_token"].getText();
    if (appToken.empty())
        return PellLog::warning("AdjustWrapper - missing app token. Failed to initialize adjust.");
    const std::string environment = mSettings["adjust.environment"].getText();
    // The client is told about the environment just by a flag for sandbox. Without this check, a
    // misspelled "sandbox" would count as production.
    if (environment != "sandbox" && environment != "production")
        return PellLog::warning(
            "AdjustWrapper - environment expected to be sandbox or production. Failed to initialize adjust.");
    // The old content of mTokens tells whether start was called before: it is empty at the first
    // success and has two entries from then on. On a repeat after stop, the new event tokens
    // replace the old ones, but the app token, the environment and the callback of the repeated
    // call aren't passed to the client.
    if (std::exchange(mTokens, std::move(tokens)).empty())   // otherwise the client is running already
        mClient->start(appToken, environment == "sandbox", std::move(changed));
    // Set last, so that getFields, which may run on another thread, doesn't ask the client before
    // it has been started.
    mIsInitialized = true;
}

// The name must be a key of mTokens, otherwise at() throws std::out_of_range. The gate is tested
// first because the map is empty until initialize has succeeded. Unlike sendEventToken, this gives
// up without a warning.
void PellAdjustWrapper::sendEvent(const std::string& name, const PellFields& fields) {
    if (isInitialized())
        sendEventToken(mTokens.at(name), fields);
}

// Takes the service's token as it is, without looking into mTokens, so events other than install
// and session can be sent too.
void PellAdjustWrapper::sendEventToken(const std::string& token, const PellFields& fields) {
    if (!isInitialized())
        return PellLog::warning("AdjustWrapper - not initialized. Not sending event: %@", token);
    mClient->trackEvent(token, toCustomData(fields));
}

void PellAdjustWrapper::setPushToken(const std::string& token) {
    if (!isInitialized())
        return PellLog::warning("AdjustWrapper - Adjust not initialized, unable to set push token");
    mClient->setPushToken(token);
}

// Empty links are ignored, so PellAnalyticsManager::start can pass its stored link without
// checking that there is one. A link that comes before initialization isn't lost, because the
// manager keeps it and passes it again when it starts.
void PellAdjustWrapper::setOpenURL(const std::string& url) {
    if (isInitialized() && !url.empty())
        mClient->setOpenURL(url);
}

// Both names are present in either case, with null values before initialization and after stop, so
// the set of fields doesn't depend on whether the service runs.
PellFields PellAdjustWrapper::getFields() const {
    if (!isInitialized())
        return {{"adid", nullptr}, {"network", nullptr}};
    const PellAttributionClient::Attribution attribution = mClient->getAttribution();
    return {{"adid", attribution.adId}, {"network", attribution.network}};
}
