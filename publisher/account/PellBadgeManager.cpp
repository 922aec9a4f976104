/*
 * Stores the publisher's badges with their tasks and works out from a player's statistics which
 * badges are won. update() brings in the definitions, and updateProgress() then records a new
 * value for each task that uses the statistic. It compares the state before and after, so that a
 * badge is awarded at the moment its last open task is completed. The tables are the only state,
 * and PellStatistic has to be filled before the tasks that refer to it.
 */
#include "publisher/account/PellBadgeManager.h"

#include "publisher/account/PellStatistic.h"
#include "publisher/base/PellDates.h"
#include "publisher/base/PellLog.h"

#include <algorithm>

// The double keys allow one row per player and task, and one per player and badge. The REPLACE and
// INSERT OR IGNORE statements below rely on them to avoid duplicates.
void PellBadgeManager::createTables() {
    for (const char* table :
         {"PellBadge (id INTEGER PRIMARY KEY, name, desc, level, image_url, users_count, created_at)",
          "PellAccomplishmentTask (id INTEGER PRIMARY KEY, badge_id, statistic_id, name, desc, operator, "
          "quota)",
          "PellProgressTracker (user_id, accomplishment_task_id, value, PRIMARY KEY (user_id, "
          "accomplishment_task_id))",
          "PellUserBadge (user_id, badge_id, PRIMARY KEY (user_id, badge_id))"})
        mStore.run(std::string("CREATE TABLE IF NOT EXISTS ") + table);
}

// Badges that aren't in the list stay stored, and an empty or missing list changes nothing. One
// without a numeric id is skipped, and the others are still read.
void PellBadgeManager::update(const PellValue& badges) {
    for (const PellValue& badge : badges.getList()) {
        const PellValue& id = badge["id"];
        if (!id.isNumber()) {
            PellLog::warning("PellBadgeManager: unable to find badge id: %@", id);
            continue;
        }
        // The row is replaced as a whole, so `created_at` holds the time of the latest update.
        mStore.run("REPLACE INTO PellBadge VALUES (?, ?, ?, ?, ?, ?, ?)",
                   {id, badge["name"], badge["description"], badge["level"], badge["image_url"],
                    badge["users_count"], PellUtils::now()});
        _updateTasks(id.getInteger(), badge["accomplishment_tasks"]);
        PellLog::debug("Added/Updated badge: %@", badge["name"]);
    }
}

void PellBadgeManager::_updateTasks(std::int64_t badge, const PellValue& tasks) {
    for (const PellFields& old :
         mStore.run("SELECT id FROM PellAccomplishmentTask WHERE badge_id = ?", {badge})) {
        // A task that the server no longer lists for this badge is deleted, so an empty list
        // removes them all. The players' progress rows remain, but the queries below join them
        // with the tasks and no longer find them.
        const bool isStill =
            std::any_of(tasks.getList().begin(), tasks.getList().end(),
                        [&](const PellValue& task) { return task["id"].isSameAs(old.at("id")); });
        if (isStill)
            continue;
        PellLog::debug("Removing old task: %@", old.at("id"));
        mStore.run("DELETE FROM PellAccomplishmentTask WHERE id = ?", {old.at("id")});
    }
    for (const PellValue& task : tasks.getList()) {
        const PellValue &id = task["id"], &statistic = task["statistic_id"];
        // A task can only be measured with a statistic that is stored, so others are left out. The
        // statistics therefore have to be saved before the badges.
        if (!id.isNumber() || mStore.first("SELECT id FROM PellStatistic WHERE id = ?", {statistic}).empty())
            continue;
        mStore.run("REPLACE INTO PellAccomplishmentTask VALUES (?, ?, ?, ?, ?, 'AND', ?)",
                   {id, badge, statistic, task["name"], task["description"], task["quota"]});
    }
}

void PellBadgeManager::updateProgress(std::int64_t user, std::int64_t statistic, const PellValue& value) {
    for (const PellFields& task :
         mStore.run("SELECT id, badge_id FROM PellAccomplishmentTask WHERE statistic_id = ?", {statistic})) {
        const std::int64_t id = task.at("id").getInteger(), badge = task.at("badge_id").getInteger();
        // isCompleted() only looks at tasks that the player has begun, so this one must be there.
        mStore.run("INSERT OR IGNORE INTO PellProgressTracker VALUES (?, ?, NULL)", {user, id});
        // Both states have to be read before the new value is stored, or the step from open to
        // completed couldn't be seen.
        const bool wasCompleted = _isTaskCompleted(id, user), wasBadgeWon = isCompleted(badge, user);
        mStore.run("REPLACE INTO PellProgressTracker VALUES (?, ?, ?)", {user, id, value});
        const bool isTaskCompleted = _isTaskCompleted(id, user);
        PellLog::debug("Task %@ value updated: %@, completed: %@, wasCompleted: %@", id, value,
                       isTaskCompleted, wasCompleted);
        // Only a task that has just been completed can win the badge. If tasks A and B are begun
        // and B is completed, completing A wins it. A further value for A stops at `wasCompleted`.
        if (wasCompleted || wasBadgeWon || !isTaskCompleted || !isCompleted(badge, user))
            continue;
        PellLog::debug("Badge %@ completed!", badge);
        mStore.run("INSERT OR IGNORE INTO PellUserBadge VALUES (?, ?)", {user, badge});
    }
}

bool PellBadgeManager::isCompleted(std::int64_t badge, std::int64_t user) {
    // A badge that has been won stays won, even if the value falls or the server changes the quota
    // or the tasks.
    if (!mStore.first("SELECT badge_id FROM PellUserBadge WHERE user_id = ? AND badge_id = ?", {user, badge})
             .empty())
        return true;
    const PellStore::Rows tasks = mStore.run("SELECT t.id FROM PellAccomplishmentTask t JOIN "
                                             "PellProgressTracker p ON p.accomplishment_task_id = t.id "
                                             "WHERE t.badge_id = ? AND p.user_id = ?",
                                             {badge, user});
    // std::all_of() is true for an empty list, so a badge without begun tasks would look
    // completed. This is why updateProgress() adds its row before it asks.
    return std::all_of(tasks.begin(), tasks.end(), [&](const PellFields& task) {
        return _isTaskCompleted(task.at("id").getInteger(), user);
    });
}

bool PellBadgeManager::_isTaskCompleted(std::int64_t task, std::int64_t user) {
    // The LEFT JOIN keeps the row when the statistic is no longer stored, and the type is null
    // then. A task that isn't begun has no row, and one that has just been added has a null value.
    // Both count as open before any comparison with the quota.
    const PellFields row =
        mStore.first("SELECT p.value, t.quota, s.stat_type FROM PellProgressTracker p "
                     "JOIN PellAccomplishmentTask t ON t.id = p.accomplishment_task_id "
                     "LEFT JOIN PellStatistic s ON s.id = t.statistic_id WHERE t.id = ? AND p.user_id = ?",
                     {task, user});
    return !row.empty() && !row.at("value").isNull() &&
           !PellStatistic::betterThan(row.at("value"), row.at("quota"), row.at("stat_type"));
}
