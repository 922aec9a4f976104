#pragma once

#include <vector>

namespace Fluvo {

class LevelChallenges;
class LevelFingers;
class Outlook;
struct LevelParts;

// Plays animations of the friend until the level is won or lost. The friend stretches when a duck drinks,
// hops when a duck is full, is frightened by harmful fluid near a goal, and worries when nothing happens any
// more.
class FriendMood {
public:
    FriendMood(LevelParts& level, const LevelChallenges& challenges, const LevelFingers& fingers,
               Outlook& outlook)
        : mLevel(level), mChallenges(challenges), mFingers(fingers), mOutlook(outlook) {}

    void update(float dt);   // call it once per frame

    // True if for some seconds no drop has reached a duck or the friend, and no finger has changed anything.
    bool isWaiting() const;
    // True if the level may have been impossible to win for a while. The friend goes on worrying until it can
    // surely be won, or until the ones who have to drink next get a drop.
    bool isWorried() const { return mIsWorried; }
    float getStillSeconds() const { return mStill; }   // since the last progress
    // Since a drop has reached the ones who have to drink next, whatever the player has done meanwhile.
    float getThirstySeconds() const { return mThirsty; }
    // The same, but a stray drop shortens it only by a few seconds.
    float getDroughtSeconds() const { return mDrought; }

private:
    struct Progress {
        int work = 0;   // changes by fingers
        int dropsForFriend = 0;
        int dropsForDucks = 0;
        int fullDucks = 0;
        int lostDucks = 0;
        bool operator==(const Progress&) const = default;
    };
    Progress _measure() const;
    bool _givesHope(const Progress& now) const;
    bool _isDangerNear();
    void _worry(const Progress& now, float dt);
    void _show(const char* movement, float pause);

    LevelParts& mLevel;
    const LevelChallenges& mChallenges;
    const LevelFingers& mFingers;
    Outlook& mOutlook;
    Progress mLast;
    float mStill = 0;   // seconds without progress
    float mThirsty = 0;
    float mDrought = 0;
    float mPause = 0;    // seconds until the friend may move again
    float mLookIn = 0;   // seconds until the next search for danger
    float mDoubt = 0;    // seconds for which the friend has doubted, minus those of hope since then
    bool mIsWorried = false;
    bool mIsFrightened = false;
    std::vector<int> mNear;
};

}
