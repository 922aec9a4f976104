#pragma once

#include "publisher/account/PellBadgeManager.h"
#include "publisher/base/PellBase.h"
#include "publisher/base/PellDates.h"

#include <functional>
#include <optional>
#include <string>

// The game's statistics, with a record for each user and name. They are kept until the server has them, so
// they work offline, too. For the storage thread, except resumeScheduledTasks() and pauseScheduledTasks().
class PellStatisticsManager {
public:
    explicit PellStatisticsManager(PellBase& base) : mBase(base), mBadges(base.store) {}

    void createTables();
    void resumeScheduledTasks();   // on the main thread; sends new values every 15 seconds
    void pauseScheduledTasks() { mTimer.reset(); }

    void submit(std::int64_t value, const std::string& name, std::int64_t user);
    // Takes over the server's definitions. Null if the server has sent none.
    void updateStatistics(const PellValue& statistics, const PellValue& badges);
    void sendDirtyStatsToServer();
    void convertGuestStatisticsToUser(std::int64_t user);

    std::function<std::int64_t()> getActiveUser = [] { return 0; };
    std::function<void()> onSync = [] {};   // the server has sent the progress of badges

private:
    void _defineUnknownRecords();
    void _checkForUnknownRecords();
    void _answered(const PellHttpResult& result, std::int64_t user);
    std::string _sign(const std::string& text) const;

    PellBase& mBase;
    PellBadgeManager mBadges;
    PellMainQueue::Timer mTimer;
    bool mIsSubmitting = false;
    int mManifestRequests = 0;
    std::optional<PellUtils::Date> mLastManifestRequest;
};
