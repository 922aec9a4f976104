/*
 * Records the values that a game submits in the local database and sends the changed ones to the
 * server every few seconds. A value whose statistic has a definition is merged by its type;
 * without one, it is merged in several ways at once until the server's list tells which result
 * counts. Sending marks what is under way, and the answer settles each record against what the
 * server confirmed. The database work and the flag for a running request belong to the storage
 * thread, to which the timer and the web callbacks post. The tables must exist before anything
 * else is called.
 */
#include "publisher/account/PellStatisticsManager.h"

#include "publisher/account/PellStatistic.h"
#include "publisher/base/PellEncoding.h"
#include "publisher/base/PellLog.h"

#include <cctype>

namespace {

// Goes at the end of a statement, so the user and the name must be the last two parameters.
constexpr const char* kOfUser = " WHERE user_id = ? AND statistic_name = ?";

// While the type of a statistic is unknown, its value is kept for each of these types.
constexpr std::pair<const char*, const char*> kAccumulators[] = {
    {"Add", "add_value"}, {"Max", "max_value"}, {"Min", "min_value"}, {"Replace", "replace_value"}};

// For "Add", the value is the part that the server hasn't confirmed yet, so anything but 0 is due.
// The other types are due if they beat the server's value, or if there is none.
bool isDirty(const PellFields& record) {
    const PellValue &value = record.at("value"), &type = record.at("stat_type");
    if (value.isNull() || type.isNull())
        return false;
    if (PellStatistic::isType(type, "Add"))
        return value.getInteger() != 0;
    return PellStatistic::betterThan(record.at("server_value"), value, type);
}

}

void PellStatisticsManager::createTables() {
    mBadges.createTables();
    for (const char* table :
         {"PellStatistic (id INTEGER PRIMARY KEY, name, desc, stat_type, display_in_table, display_name)",
          "PellStatisticRecord (user_id, statistic_name, statistic_id, value, server_value, pending_value, "
          "sent_at, "
          "add_value, max_value, min_value, replace_value, PRIMARY KEY (user_id, statistic_name))"})
        mBase.store.run(std::string("CREATE TABLE IF NOT EXISTS ") + table);
}

void PellStatisticsManager::resumeScheduledTasks() {
    constexpr double kInterval = 15;   // seconds
    // The timer fires on the main thread and does no more than hand the work over.
    mTimer =
        mBase.main.every(kInterval, [this] { mBase.storage.post([this] { sendDirtyStatsToServer(); }); });
}

void PellStatisticsManager::submit(std::int64_t value, const std::string& name, std::int64_t user) {
    PellStore& store = mBase.store;
    const PellFields definition =
        store.first("SELECT id, stat_type FROM PellStatistic WHERE name = ? COLLATE NOCASE", {name});
    // An existing record is left alone. A new one without a definition gets a null statistic_id,
    // which is the mark that _defineUnknownRecords() and _checkForUnknownRecords() look for.
    store.run(
        "INSERT OR IGNORE INTO PellStatisticRecord (user_id, statistic_name, statistic_id) VALUES (?, ?, ?)",
        {user, name, definition.empty() ? PellValue() : definition.at("id")});
    PellFields record = store.first(std::string("SELECT * FROM PellStatisticRecord") + kOfUser, {user, name});
    if (record.empty())
        return PellLog::debug("Couldn't fetch statistic record: %@, userId: %@", name, user);
    if (definition.empty()) {
        // Submitting 5 and then 3 leaves 8 for "Add", 5 for "Max", 3 for "Min" and 3 for
        // "Replace". The column "value" isn't touched until the type is known.
        for (const auto& [type, column] : kAccumulators)
            record[column] = PellStatistic::update(record[column], value, type);
        store.run(std::string("UPDATE PellStatisticRecord SET add_value = ?, max_value = ?, min_value = ?, "
                              "replace_value = ?") +
                      kOfUser,
                  {record["add_value"], record["max_value"], record["min_value"], value, user, name});
        return PellLog::debug("Undefined stat %@ updated with value %@", name, value);
    }
    // For a registered user, counting starts again every day, in the publisher's time zone.
    const PellUtils::Date now = PellUtils::now();
    if (user != 0 &&
        (record["sent_at"].isNull() || !PellUtils::sameDayPST(record["sent_at"].getInteger(), now))) {
        // The server's value goes too, or a smaller value of the new day would not count as
        // changed. With "Max", 10 yesterday and 4 today give 4, which is then due to be sent.
        record["value"] = record["server_value"] = nullptr;
        record["sent_at"] = now;
    }
    record["value"] = PellStatistic::update(record["value"], value, definition.at("stat_type"));
    store.run(std::string("UPDATE PellStatisticRecord SET value = ?, server_value = ?, sent_at = ?") +
                  kOfUser,
              {record["value"], record["server_value"], record["sent_at"], user, name});
    PellLog::debug("%@ updated to %@", name, record["value"]);
}

void PellStatisticsManager::updateStatistics(const PellValue& statistics, const PellValue& badges) {
    if (statistics.isList()) {
        // Entries without a numeric id are skipped. SQLite would make up an id for a null in this
        // primary key, and no record could refer to it properly.
        for (const PellValue& statistic : statistics.getList())
            if (statistic["id"].isNumber())
                mBase.store.run("REPLACE INTO PellStatistic VALUES (?, ?, ?, ?, ?, ?)",
                                {statistic["id"], statistic["name"], statistic["description"],
                                 statistic["stat_type"], statistic["display_in_table"],
                                 statistic["display_name"]});
        // Needs the new definitions in the table, because it deletes the records that still have
        // none.
        _defineUnknownRecords();
    }
    mBadges.update(badges);
}

void PellStatisticsManager::_defineUnknownRecords() {
    PellStore& store = mBase.store;
    for (const PellFields& record :
         store.run("SELECT * FROM PellStatisticRecord WHERE statistic_id IS NULL")) {
        const PellValue &user = record.at("user_id"), &name = record.at("statistic_name");
        const PellFields definition =
            store.first("SELECT id, stat_type FROM PellStatistic WHERE name = ? COLLATE NOCASE", {name});
        // The list has just been stored, so a name that is still missing is taken as unknown to
        // the server.
        if (definition.empty()) {
            PellLog::debug("Removing undefined statistic record: %@", name);
            store.run(std::string("DELETE FROM PellStatisticRecord") + kOfUser, {user, name});
            continue;
        }
        PellValue value = record.at("value");
        // Picks the result that was kept for the type now known. With 8, 5, 3 and 3 from the
        // accumulators, a "Max" statistic starts at 5.
        for (const auto& [type, column] : kAccumulators)
            if (PellStatistic::isType(definition.at("stat_type"), type))
                value = record.at(column);
        // With today's date, the next value is added to this one. With an older date, counting would start
        // again.
        store.run(std::string("UPDATE PellStatisticRecord SET statistic_id = ?, value = ?, sent_at = ?, "
                              "add_value = NULL, max_value = NULL, min_value = NULL, replace_value = NULL") +
                      kOfUser,
                  {definition.at("id"), value, PellUtils::now(), user, name});
    }
}

void PellStatisticsManager::convertGuestStatisticsToUser(std::int64_t user) {
    const PellStore::Rows records = mBase.store.run(
        "SELECT statistic_name, value FROM PellStatisticRecord WHERE user_id = 0 AND value IS NOT NULL");
    PellLog::debug("Converting guest statistics to user %@", user);
    // Going through submit() merges the values by type with what the user already has today: a
    // guest's 5 and the user's 7 become 12 for "Add", but 7 for "Max".
    for (const PellFields& record : records)
        submit(record.at("value").getInteger(), record.at("statistic_name").getText(), user);
    // Statistics without a definition are moved as they are.
    mBase.store.run(
        "UPDATE OR IGNORE PellStatisticRecord SET user_id = ? WHERE user_id = 0 AND statistic_id IS NULL",
        {user});
    // Also removes the undefined records that the update above skipped because the user already
    // had one of the same name.
    mBase.store.run("DELETE FROM PellStatisticRecord WHERE user_id = 0");
}

void PellStatisticsManager::sendDirtyStatsToServer() {
    if (mBase.settings.pellURL().empty() || !mBase.reachability.isConnected())
        return;
    // Comes before the test for a user, so definitions are also fetched while a guest plays.
    _checkForUnknownRecords();
    const std::int64_t user = getActiveUser();
    const PellValue& key = mBase.settings["statistics_signing_key"];
    // A guest's values stay local until they are converted. Only one request runs at a time, since
    // a second one could send the same "Add" amount again before the first is confirmed.
    if (user == 0 || mIsSubmitting || key.isNull())
        return;
    PellFields stats;
    for (const PellFields& record :
         mBase.store.run("SELECT r.*, s.stat_type FROM PellStatisticRecord r "
                         "JOIN PellStatistic s ON s.id = r.statistic_id WHERE r.user_id = ?",
                         {user})) {
        if (!isDirty(record))
            continue;
        stats[record.at("statistic_id").print()] = record.at("value");
        // Remembers what was sent, so that _answered() can notice a change made meanwhile. The new
        // sent_at also becomes the day that submit() compares with.
        mBase.store.run(std::string("UPDATE PellStatisticRecord SET pending_value = value, sent_at = ?") +
                            kOfUser,
                        {PellUtils::now(), user, record.at("statistic_name")});
    }
    if (stats.empty())
        return;
    PellLog::debug("Flushing dirty statistics");
    // Set only once there is something to send. After an early return, no answer would come to
    // reset it.
    mIsSubmitting = true;
    PellFields form = {{"user_id", std::to_string(user)},
                       {"game_id", std::to_string(mBase.settings.gameId())},
                       {"stats", PellValue(stats).print()}};
    // Signs the same texts that the form holds, in this order and without separators: user 12 and
    // game 34 give "1234" followed by the statistics. A change to one of them after this line
    // would spoil the signature.
    form["s"] = _sign(form["user_id"].getText() + form["game_id"].getText() + form["stats"].getText());
    Host::Web::Request request =
        mBase.http.makeRequest(mBase.settings.pellURL() + "/statistic_records/mobile_submit.json");
    request.headers.push_back("Content-Type: application/x-www-form-urlencoded");
    request.body = PellUtils::httpBodyFromParams(form);
    // The user is captured because another one may be active when the answer arrives.
    mBase.http.submit(std::move(request), [this, user](const PellHttpResult& result) {
        mBase.storage.post([this, user, result] { _answered(result, user); });
    });
}

// Returns the signature of a request. The server checks it with the same key and mask.
std::string PellStatisticsManager::_sign(const std::string& text) const {
    // Unsigned, so that a large sum wraps around instead of overflowing.
    auto sum = std::uint64_t(mBase.settings["statistics_signing_key"].getInteger());
    const auto mask = std::uint8_t(mBase.settings["statistics_signing_mask"].getInteger());
    // Each letter is put in upper case, combined with the mask and then added. With a mask of 3,
    // "a" becomes 65 and adds 65 ^ 3 = 66. The cast keeps bytes above 127 from reaching toupper()
    // as negative numbers.
    for (const char letter : text)
        sum += std::uint8_t(std::toupper(static_cast<unsigned char>(letter))) ^ mask;
    // The sum is hashed as signed decimal text, so a key of -10 plus 5 gives "-5".
    return PellUtils::sha1(std::to_string(std::int64_t(sum)));
}

void PellStatisticsManager::_answered(const PellHttpResult& result, std::int64_t user) {
    // Reset whatever the outcome, or one failure would stop all later sending. After a failure the
    // values are still due, and the next round of the timer tries again.
    mIsSubmitting = false;
    PellLog::debug(result.outcome == PellHttpResult::Accepted ? "stat submit complete: %@"
                                                              : "stat submit failed: %@",
                   result.status);
    const PellValue &stats = result.json["stats"], &progress = result.json["stats.prgs"];
    if (result.outcome != PellHttpResult::Accepted || !stats.isMap())
        return;
    // The records are read afresh, since the game may have submitted more while the request was
    // under way.
    for (const PellFields& record :
         mBase.store.run("SELECT r.*, s.stat_type FROM PellStatisticRecord r "
                         "JOIN PellStatistic s ON s.id = r.statistic_id WHERE r.user_id = ?",
                         {user})) {
        const PellValue& confirmed = stats[record.at("statistic_id").print()];
        if (!confirmed.isNumber())
            continue;
        const PellValue& type = record.at("stat_type");
        PellValue value = record.at("value");
        const PellValue& sent = record.at("pending_value");
        // If 5 was sent and 9 has been submitted since, a confirmed 5 must not replace the 9. The
        // 9 then differs from the server's value and is sent next time.
        const bool isNewer =   // changed since it was sent to the server
            PellStatistic::isType(type, "Replace") && !sent.isNull() && !value.isSameAs(sent);
        // Takes off only what the server has counted. If 10 was sent and 3 came in since, 13 - 10
        // leaves 3 for the next request.
        if (PellStatistic::isType(type, "Add"))
            value = value.getInteger() - confirmed.getInteger();
        else if (!isNewer && PellStatistic::betterThan(value, confirmed, type))
            value = confirmed;
        mBase.store.run(
            std::string("UPDATE PellStatisticRecord SET value = ?, server_value = ?, pending_value = NULL") +
                kOfUser,
            {value, confirmed, user, record.at("statistic_name")});
    }
    for (const auto& [statistic, value] : progress.getMap())
        mBadges.updateProgress(user, std::strtoll(statistic.c_str(), nullptr, 10), value);
    // An answer that confirms values but has no progress doesn't call this.
    if (!progress.getMap().empty())
        onSync();
}

// Asks the server for the definitions of unknown statistics, at most ten times, with growing pauses.
void PellStatisticsManager::_checkForUnknownRecords() {
    constexpr int kMostRequests = 10;
    constexpr PellUtils::Date kPause = 120'000;   // milliseconds, times the number of requests
    // With nothing unknown, the pause is forgotten, so the next unknown statistic is asked for
    // without a wait. The number of requests isn't reset.
    if (mBase.store.first("SELECT user_id FROM PellStatisticRecord WHERE statistic_id IS NULL").empty()) {
        mLastManifestRequest.reset();
        return;
    }
    const PellUtils::Date now = PellUtils::now();
    // After 3 requests the pause is 3 * 120 seconds, so the fourth comes at least six minutes
    // after the third.
    if (mManifestRequests == kMostRequests ||
        (mLastManifestRequest && now - *mLastManifestRequest < mManifestRequests * kPause))
        return;
    // Noted before the answer is known, so failed requests count as well and are also followed by
    // a pause.
    mLastManifestRequest = now;
    ++mManifestRequests;
    const std::string url = mBase.settings.pellURL() +
                            "/games/full_manifest.json?game_id=" + std::to_string(mBase.settings.gameId());
    mBase.http.submit(mBase.http.makeRequest(url), [this](const PellHttpResult& result) {
        if (result.outcome != PellHttpResult::Accepted || !result.json["success"].getBool())
            return PellLog::debug("Error failed to retrieve manifest");
        // The copied manifest goes to the storage thread, where updateStatistics() settles the
        // unknown records: each gets its definition or is deleted.
        mBase.storage.post([this, manifest = result.json["manifest"]] {
            updateStatistics(manifest["statistics"], manifest["badges"]);
        });
    });
}
