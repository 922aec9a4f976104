#pragma once

#include "engine/data/DataTable.h"

#include <functional>
#include <string>
#include <vector>

namespace Tessaro {

struct AchievementRecord {
    std::string id, preEarnedDescription, earnedDescription, facebookDescription;
    std::string image;   // a file in the image folder
    std::string location;
    int achievementType = 0;
    bool hidden = false;   // can't be earned
    bool gameCenterVisible = false;
    float percentComplete = 0;
    bool hasViewed = false;
};

struct AchievementNotification {
    std::string id;
    float seconds;   // how long to show it
    int context;     // as given to setPercentComplete
};

// All achievements and the player's progress in them. Each change is saved at once. If the achievement is
// `gameCenterVisible`, the change is also sent to the platform's game service (message 0).
class AchievementManager {
public:
    static AchievementManager* getInstancePtr();

    // `achievements` ships with the game, `progress` is the player's. Both must exist until
    // forgetAchievements().
    void loadAchievements(DataTable& achievements, DataTable& progress);
    void forgetAchievements() { mAchievements.clear(); }   // call it before the tables are destroyed
    void setImageFolder(const std::string& folder) { mImageFolder = folder; }
    const std::string& getImageFolder() const { return mImageFolder; }
    // The game service's IDs begin with this prefix.
    void setIdentifierPrefix(const std::string& prefix) { mIdentifierPrefix = prefix; }
    void setListener(std::function<void(const AchievementNotification&)> listener) { mListener = listener; }

    const std::vector<AchievementRecord>& getAchievements() const { return mAchievements; }
    const AchievementRecord* getAchievement(const std::string& id) const;   // null if there is none
    std::string getAchievementNameForLevel(const std::string& location, int achievementType) const;

    bool setPercentComplete(const std::string& id, int context, bool notify,
                            float percent);   // true: it has changed; `notify` calls the listener
    void markViewed(const std::string& id);
    void resetAllAchievements();
    void resendProgress();   // sends all progress above 0 again, with IDs without the prefix

private:
    void _save(AchievementRecord& achievement, float percent);
    void _sendProgress(const std::string& identifier, float percent) const;

    DataTable* mProgress = nullptr;
    std::vector<AchievementRecord> mAchievements;   // sorted by SortingGroup
    std::string mImageFolder;
    std::string mIdentifierPrefix;
    std::function<void(const AchievementNotification&)> mListener;
};

}
