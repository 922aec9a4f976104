/*
 * Keeps the player's sessions, their length and the days played in the store, so that they outlast
 * the game. A visit starts a session if no background_time is stored or if it is too old;
 * _startSession() then reports the previous session before it begins the new one. During a visit,
 * updateSessionLength() adds the time since mCounted to the stored length.
 */
#include "publisher/events/PellSessions.h"

#include "publisher/base/PellEncoding.h"
#include "publisher/base/PellLog.h"

using PellUtils::Date;

namespace {

constexpr Date kSecond = 1000;

}

void PellSessions::recordFirstRun() {
    PellUserDefaults& defaults = mBase.analyticsDefaults;
    // This value marks the first run as recorded, so later runs keep the original date, versions
    // and player_id.
    if (!defaults.get("first_play_time").isNull())
        return;
    defaults.set("analytics_adx_first_play_absolute_day", PellUtils::dayOfEra());
    defaults.set("first_play_time", PellUtils::utcFormattedISODate());
    defaults.set("first_play_time_offset", PellUtils::utcTimezoneOffset());
    defaults.set("first_client_version", mFields.get("client_version"));
    defaults.set("first_sdk_version", PellSettings::kVersion);
    if (mFields.getMode() == PellEventFields::Cloud)
        return;
    const std::string chosen = mBase.settings["custom_player_id"].getText();
    if (!chosen.empty())
        PellLog::warning("Using custom Player ID: %@", chosen);
    defaults.set("player_id", chosen.empty() ? PellUtils::generateUUID() : chosen);
}

void PellSessions::trackForegroundVisit(Date now) {
    if (mCounted)
        return;
    mCounted = now;
    mFields.isFromBackground = mHasVisited;
    mHasVisited = true;
    const PellValue left = mBase.analyticsDefaults.get("background_time");
    // Removed at once, so that if the game dies during this visit, the next start finds none and
    // reports a crash.
    mBase.analyticsDefaults.remove("background_time");
    constexpr Date kLongestBreak = 300 * kSecond;
    // After 300,000 ms away the session goes on; after 300,001 ms a new one starts.
    if (left.isNull() || now - left.getInteger() > kLongestBreak)
        _startSession(left.isNull() ? std::nullopt : std::optional(left.getInteger()));
}

void PellSessions::_startSession(std::optional<Date> left) {
    PellUserDefaults& defaults = mBase.analyticsDefaults;
    if (!defaults.get("session_id").isNull())
        mAddAutoEvent(
            {{"session_length_seconds", defaults.get("session_length_seconds")},
             {"session_end_time", left ? PellValue(PellUtils::utcFormattedISODate(*left)) : PellValue()},
             {"did_crash", left ? 0 : 1}},
            "session_ends");
    // Must follow the event above, which still reads the old length.
    defaults.remove("session_length_seconds");
    defaults.set("session_id", PellUtils::generateUUID());
    defaults.increment("num_sessions");
    _updateDaysPlayed();
    mAddAutoEvent({{"is_from_background", mFields.isFromBackground}}, "session_starts");
}

void PellSessions::_updateDaysPlayed() {
    PellUserDefaults& defaults = mBase.analyticsDefaults;
    const std::int64_t today = PellUtils::dayOfEra();
    // Also true if the clock was set back, so no day counts twice.
    if (defaults.get("last_day_played").getInteger() >= today)
        return;
    defaults.set("last_day_played", today);
    PellLog::debug("updating days played to %@", defaults.increment("days_played"));
}

void PellSessions::trackBackgroundVisit(Date now) {
    if (!mCounted)
        return;
    // Must come before the reset, because it does nothing once mCounted is empty.
    updateSessionLength(now);
    mCounted.reset();
    mBase.analyticsDefaults.set("background_time", now);
}

void PellSessions::updateSessionLength(Date now) {
    if (!mCounted)
        return;
    // After 61,500 ms this is 61, and mCounted moves on by 61,000. A clock that was set back gives
    // 0, not a negative length.
    const std::int64_t seconds = std::max<Date>(now - *mCounted, 0) / kSecond;
    PellUserDefaults& defaults = mBase.analyticsDefaults;
    defaults.set("session_length_seconds", defaults.get("session_length_seconds").getInteger() + seconds);
    mCounted = *mCounted + seconds * kSecond;   // the remaining milliseconds count next time
}
