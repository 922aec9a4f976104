#pragma once

#include "publisher/base/PellBase.h"

#include <deque>
#include <string>

// Sends events to the publisher's server. Up to a hundred unsent events are kept in the store; older ones are
// dropped. Each request sends all of them, and only one request runs at a time. Call it only on the storage
// thread.
class PellAnalyticsWrapper {
public:
    explicit PellAnalyticsWrapper(PellBase& base) : mBase(base) {}

    bool initialize();   // false if the settings lack a server or its key
    void addEvent(const std::string& collection, const PellFields& fields);
    void sendEvents();     // unless a request is still running
    void deleteEvents();   // all unsent events, also those of earlier runs

    static constexpr double kSendInterval = 30;   // seconds

private:
    struct Pending {
        std::int64_t number;   // in the order of the events; starts at 0 in each run
        std::string json;
    };

    void _adoptSavedEvents();
    void _add(std::string json);
    void _answered(const PellHttpResult& result, std::int64_t last);
    void _persist();
    std::string _list() const;   // as JSON

    PellBase& mBase;
    std::string mStored = "pending_events";   // the name of the stored list
    std::string mURL, mApiKey;
    std::deque<Pending> mPending;
    std::int64_t mNextNumber = 0;
    bool mIsSending = false, mIsPersisting = false, mHasNews = false;
};
