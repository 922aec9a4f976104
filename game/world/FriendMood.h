#pragma once

#include <vector>

namespace Fluvo {

class LevelChallenges;
class LevelFingers;
class Outlook;
struct LevelParts;

// The friend's eyes while nothing is decided: he stretches when a duck drinks, hops when it is full, starts
// when something comes that he can't stand, and worries once nothing happens any more.
class FriendMood {
public:
    FriendMood(LevelParts& level, const LevelChallenges& challenges, const LevelFingers& fingers,
               Outlook& outlook)
        : mLevel(level), mChallenges(challenges), mFingers(fingers), mOutlook(outlook) {}

    void update(float dt);   // once a frame

    // For some seconds no drop has reached anyone, and no finger has changed anything.
    bool isWaiting() const;
    bool isWorried() const { return mIsWorried; }      // because of that, and it may be impossible to win
    float getStillSeconds() const { return mStill; }   // since either happened

private:
    struct Progress {
        int work = 0;   // of fingers
        int sips = 0;   // of ducks and friend
        int fullDucks = 0;
        int lostDucks = 0;
        bool operator==(const Progress&) const = default;
    };
    Progress _measure() const;
    bool _isDangerNear();
    void _show(const char* movement, float pause);

    LevelParts& mLevel;
    const LevelChallenges& mChallenges;
    const LevelFingers& mFingers;
    Outlook& mOutlook;
    Progress mLast;
    float mStill = 0;    // seconds without progress
    float mPause = 0;    // until he moves again
    float mLookIn = 0;   // until the next look for danger
    bool mIsWorried = false;
    bool mIsFrightened = false;
    std::vector<int> mNear;
};

}
