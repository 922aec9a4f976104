#pragma once

#include "publisher/base/PellStore.h"

#include <string>

// Badges. Each has tasks, and a task is done when its statistic reaches a quota. For the storage thread.
class PellBadgeManager {
public:
    explicit PellBadgeManager(PellStore& store) : mStore(store) {}

    void createTables();
    void update(const PellValue& badges);   // `badges` is the server's list; tasks that it lacks are deleted
    void updateProgress(std::int64_t user, std::int64_t statistic, const PellValue& value);

    // Only tasks with recorded progress must be done. So a badge is completed if there is no progress at all.
    bool isCompleted(std::int64_t badge, std::int64_t user);

private:
    void _updateTasks(std::int64_t badge, const PellValue& tasks);
    bool _isTaskCompleted(std::int64_t task, std::int64_t user);

    PellStore& mStore;
};
