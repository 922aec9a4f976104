#pragma once

#include "publisher/base/PellStore.h"

#include <string>

// Badges: each has tasks, a task wants so much of one statistic. For the storage thread.
class PellBadgeManager {
public:
    explicit PellBadgeManager(PellStore& store) : mStore(store) {}

    void createTables();
    void update(const PellValue& badges);   // as the server lists them; tasks that it names no more are gone
    void updateProgress(std::int64_t user, std::int64_t statistic, const PellValue& value);

    // Tasks of which nothing is known yet don't hold a badge back.
    bool isCompleted(std::int64_t badge, std::int64_t user);

private:
    void _updateTasks(std::int64_t badge, const PellValue& tasks);
    bool _isTaskCompleted(std::int64_t task, std::int64_t user);

    PellStore& mStore;
};
