#pragma once

#include "publisher/base/PellBase.h"

#include <deque>
#include <string>

// The events on their way to the publisher's server. They wait in the store, the newest hundred, and leave
// together, one request at a time. For the storage thread.
class PellAnalyticsWrapper {
public:
    explicit PellAnalyticsWrapper(PellBase& base) : mBase(base) {}

    bool initialize();   // false when the settings name no server, or no key for it
    void addEvent(const std::string& collection, const PellFields& fields);
    void sendEvents();     // unless some are under way
    void deleteEvents();   // those that wait, also from earlier runs

    static constexpr double kSendInterval = 30;   // seconds

private:
    struct Pending {
        std::int64_t number;   // of this run
        std::string json;
    };

    void _answered(const PellHttpResult& result, std::int64_t last);
    void _persist();
    std::string _list() const;   // as JSON

    PellBase& mBase;
    std::string mURL, mApiKey;
    std::deque<Pending> mPending;
    std::int64_t mNextNumber = 0;
    bool mIsSending = false, mIsPersisting = false, mHasNews = false;
};
