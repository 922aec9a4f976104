/*
 * Joins the achievements that ship with the game and the player's progress into one list of
 * records in memory. A change goes to the record first, then to the progress row, and from there
 * to the game service and the listener. The list must be loaded first: until then it is empty, and
 * lookups and changes find nothing. The methods reach the progress table only through an
 * achievement in the list, so an empty list also keeps them from using a table that is gone.
 */
#include "engine/data/AchievementManager.h"

#include "engine/core/Message.h"

#include <algorithm>

namespace Tessaro {

namespace {

// Shares the category kGameMessages with the TableMessage values, so it must differ from all of
// them.
constexpr int kProgressMessage = 0;
constexpr float kNotificationSeconds = 3;

}

AchievementManager* AchievementManager::getInstancePtr() {
    static AchievementManager sInstance;
    return &sInstance;
}

void AchievementManager::loadAchievements(DataTable& achievements, DataTable& progress) {
    mProgress = &progress;
    mAchievements.clear();
    for (DataTableRow* row : achievements.getRowsBy("SortingGroup")) {
        AchievementRecord& record = mAchievements.emplace_back();
        record.id = row->getColumn("ID").asString();
        record.preEarnedDescription = row->getColumn("PreEarnedDescription").asString();
        record.earnedDescription = row->getColumn("EarnedDescription").asString();
        record.facebookDescription = row->getColumn("FacebookDescription").asString();
        record.image = row->getColumn("Image").asString();
        record.location = row->getColumn("Location").asString();
        record.achievementType = row->getColumn("AchievementType").asInt();
        record.hidden = row->getColumn("Hidden").asBool();
        record.gameCenterVisible = row->getColumn("GameCenterVisible").asBool();
        // If the player has no progress yet, this creates a row in memory that counts as new.
        // Nothing is stored until _save.
        DataTableRow& reached = progress.getRow(record.id);
        // Negative values and NaN fail the test `percent > 0` and become 0; 250 becomes 100.
        const float percent = reached.getColumn("PercentComplete").asFloat();
        // A damaged file may contain any value.
        record.percentComplete = percent > 0 ? std::min(percent, 100.0f) : 0;
        record.hasViewed = reached.getColumn("HasViewed").asBool();
    }
}

const AchievementRecord* AchievementManager::getAchievement(const std::string& id) const {
    // The pointer leads into the vector, so it is only valid until the achievements are loaded
    // again or forgotten.
    auto found = std::ranges::find(mAchievements, id, &AchievementRecord::id);
    return found == mAchievements.end() ? nullptr : &*found;
}

std::string AchievementManager::getAchievementNameForLevel(const std::string& location, int type) const {
    auto found = std::ranges::find_if(mAchievements, [&](const AchievementRecord& achievement) {
        return achievement.achievementType == type && achievement.location == location;
    });
    // If several achievements match, the first by SortingGroup wins. Without a match the name is
    // empty.
    return found == mAchievements.end() ? "" : found->id;
}

bool AchievementManager::setPercentComplete(const std::string& id, int context, bool notify, float percent) {
    auto found = std::ranges::find(mAchievements, id, &AchievementRecord::id);
    // Repeating the current value ends here, so it isn't saved, sent or shown a second time.
    if (found == mAchievements.end() || found->hidden || found->percentComplete == percent)
        return false;
    _save(*found, percent);
    if (found->gameCenterVisible)
        _sendProgress(mIdentifierPrefix + found->id, percent);
    // Called last, so the listener already finds the new progress in the record. An empty
    // std::function would throw, hence the check.
    if (mListener && notify)
        mListener({id, kNotificationSeconds, context});
    return true;
}

void AchievementManager::markViewed(const std::string& id) {
    auto found = std::ranges::find(mAchievements, id, &AchievementRecord::id);
    // An achievement without stored progress can't be marked. That is also the case after
    // resetAllAchievements, until new progress is saved.
    if (found == mAchievements.end() || mProgress->getRow(id).isNew())
        return;
    found->hasViewed = true;
    mProgress->getRow(id).getColumn("HasViewed") = true;
    mProgress->getRow(id).save();
}

void AchievementManager::resetAllAchievements() {
    // Saving 0 would have no effect, since stored progress never decreases. So the rows are removed.
    for (AchievementRecord& achievement : mAchievements) {
        achievement.percentComplete = 0;
        achievement.hasViewed = false;
        // The row counts as new again, so the next _save also sets its HasViewed to false.
        mProgress->getRow(achievement.id).remove();
    }
}

void AchievementManager::resendProgress() {
    for (const AchievementRecord& achievement : mAchievements)
        if (achievement.percentComplete > 0)
            _sendProgress(achievement.id, achievement.percentComplete);
}

void AchievementManager::_save(AchievementRecord& achievement, float percent) {
    achievement.percentComplete = std::min(percent, 100.0f);   // another device may send slightly more
    DataTableRow& row = mProgress->getRow(achievement.id);
    row.getColumn("PercentComplete") = percent;
    // Must come before save(), after which the row is no longer new. A row that was already stored
    // keeps its flag.
    if (row.isNew())
        row.getColumn("HasViewed") = false;
    row.save();
}

void AchievementManager::_sendProgress(const std::string& identifier, float percent) const {
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, kProgressMessage,
                                                  {{"ach_identifier", identifier}, {"ach_percent", percent}});
}

}
