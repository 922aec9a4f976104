#pragma once

#include "engine/data/DataTable.h"

#include <functional>
#include <string>
#include <vector>

namespace Tessaro {

struct AchievementRecord {
    std::string id, preEarnedDescription, earnedDescription, facebookDescription;
    std::string image;   // in the image folder
    std::string location;
    int achievementType = 0;
    bool hidden = false;   // can't be earned
    bool gameCenterVisible = false;
    float percentComplete = 0;
    bool hasViewed = false;
};

struct AchievementNotification {
    std::string id;
    float seconds;   // to show it
    int context;     // of whoever raised the achievement
};

// What can be achieved, and how far the player has come. Every change is saved at once, told to the
// platform's game service by message 0, and to the listener, who shows it.
class AchievementManager {
public:
    static AchievementManager* getInstancePtr();

    // The shipped table and the player's; both outlive the manager's use.
    void loadAchievements(DataTable& achievements, DataTable& progress);
    void forgetAchievements() { mAchievements.clear(); }   // before their tables go
    void setImageFolder(const std::string& folder) { mImageFolder = folder; }
    const std::string& getImageFolder() const { return mImageFolder; }
    void setIdentifierPrefix(const std::string& prefix) {
        mIdentifierPrefix = prefix;
    }   // of the game service
    void setListener(std::function<void(const AchievementNotification&)> listener) { mListener = listener; }

    const std::vector<AchievementRecord>& getAchievements() const { return mAchievements; }
    const AchievementRecord* getAchievement(const std::string& id) const;   // null when there is none
    std::string getAchievementNameForLevel(const std::string& location, int achievementType) const;

    bool setPercentComplete(const std::string& id, int context, bool notify,
                            float percent);   // true: a change
    void markViewed(const std::string& id);
    void resetAllAchievements();
    void resendProgress();   // of all that were begun, under their bare IDs

private:
    void _save(AchievementRecord& achievement, float percent);
    void _sendProgress(const std::string& identifier, float percent) const;

    DataTable* mProgress = nullptr;
    std::vector<AchievementRecord> mAchievements;   // in the order of their groups
    std::string mImageFolder;
    std::string mIdentifierPrefix;
    std::function<void(const AchievementNotification&)> mListener;
};

}
