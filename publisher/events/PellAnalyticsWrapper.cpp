#include "publisher/events/PellAnalyticsWrapper.h"

#include "publisher/base/PellEncoding.h"
#include "publisher/base/PellLog.h"

#include <utility>

bool PellAnalyticsWrapper::initialize() {
    const PellSettings& settings = mBase.settings;
    const std::string id = settings["pell_analytics_id"].getText();
    const std::string host = settings["analytics_domain"].getText();
    mApiKey = settings["pell_analytics_key"].getText();
    if (id.empty() || mApiKey.empty() || host.empty()) {
        PellLog::debug("Pell Analytics Service - Analytics ID or API Key missing, not initialized");
        return false;
    }
    mURL = PellSettings::addressOf(host) + (id.starts_with('/') ? "" : "/") + id;
    if (mBase.store.wasAlone())
        _adoptSavedEvents();
    else   // another copy of the game sends the saved events, and this one needs a list of its own
        mStored = "pending_events." + PellUtils::generateUUID();
    PellLog::debug("Retrieving Saved Events: %@", mPending.size());
    return true;
}

// Several copies of the game may have left a list. The changes are saved together, so no event can get lost.
void PellAnalyticsWrapper::_adoptSavedEvents() {
    for (const auto& [name, list] : mBase.wrapperDefaults.getAll()) {
        const PellValue saved = PellValue::parse(list.getText()).value_or(PellValue());
        for (const PellValue& event : saved.getList())
            _add(event.print());
    }
    mBase.wrapperDefaults.clearAll();
    mBase.wrapperDefaults.set(mStored, _list());
}

void PellAnalyticsWrapper::_add(std::string json) {
    constexpr std::size_t kMost = 100;
    mPending.push_back({mNextNumber++, std::move(json)});
    if (mPending.size() > kMost) {
        PellLog::debug("Saved events overflow, discarding oldest event");
        mPending.pop_front();
    }
}

void PellAnalyticsWrapper::addEvent(const std::string& collection, const PellFields& fields) {
    _add(PellValue(PellFields{{"event_type", collection}, {"payload", fields}}).print());
    mHasNews = true;
    _persist();
}

void PellAnalyticsWrapper::sendEvents() {
    if (mIsSending || mPending.empty())
        return;
    mIsSending = true;
    Host::Web::Request request = mBase.http.makeRequest(mURL);
    request.headers.push_back("X-Api-Key: " + mApiKey);
    request.headers.push_back("Content-Type: application/json");
    request.staysOnHost = true;   // no other host may have the key and the events
    request.body = "{\"events\":" + _list() + "}";
    constexpr std::size_t kSlowest = 2000;   // bytes per second; a hundred events have some 140 KB
    request.patience += int(request.body.size() / kSlowest);
    mBase.http.submit(std::move(request),
                      [this, last = mPending.back().number](const PellHttpResult& result) {
                          mBase.storage.post([this, result, last] { _answered(result, last); });
                      });
}

void PellAnalyticsWrapper::deleteEvents() {
    mPending.clear();
    mBase.wrapperDefaults.clearAll();
}

void PellAnalyticsWrapper::_answered(const PellHttpResult& result, std::int64_t last) {
    mIsSending = false;
    constexpr int kServerError = 500;
    const bool wasRedirected = result.status / 100 == 3;
    const bool isRejected = result.outcome == PellHttpResult::Refused && result.status > 0 &&
                            result.status < kServerError && !wasRedirected;
    if (result.outcome == PellHttpResult::Accepted)
        PellLog::debug("Event submited complete: %@", result.status);
    else
        PellLog::debug(isRejected ? "Rejected payload, discarding sent events: %@"
                                  : "Non-fatal error, will retry: %@",
                       result.status);
    if (result.outcome != PellHttpResult::Accepted && !isRejected)
        return;
    while (!mPending.empty() && mPending.front().number <= last)
        mPending.pop_front();
    _persist();
}

// Stores the events of all tasks in the queue with one write. Events are sent only after they are stored,
// because the game may be killed before the server answers.
void PellAnalyticsWrapper::_persist() {
    if (std::exchange(mIsPersisting, true))
        return;
    mBase.storage.post([this] {
        mIsPersisting = false;
        mBase.wrapperDefaults.set(mStored, _list());
        if (std::exchange(mHasNews, false))
            mBase.storage.post([this] { sendEvents(); });
    });
}

std::string PellAnalyticsWrapper::_list() const {
    std::string list = "[";
    for (const Pending& event : mPending)
        list += (list.size() > 1 ? "," : "") + event.json;
    return list + "]";
}
