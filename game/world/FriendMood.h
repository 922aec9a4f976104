#pragma once

#include <vector>

namespace Fluvo {

class World;

// The friend's eyes while nothing is decided: he stretches when a duck drinks, hops when it is full, starts
// when something comes that he can't stand, and worries once nothing happens any more.
class FriendMood {
public:
    explicit FriendMood(World& world) : mWorld(world) {}

    void update(float dt);   // once a frame

    // No drop has reached anybody for a while, and no finger has changed anything. Whether a level can still
    // be won nobody knows; but this is how it looks when it can't.
    bool seesNothingHappen() const;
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

    World& mWorld;
    Progress mLast;
    float mStill = 0;    // seconds without progress
    float mPause = 0;    // until he moves again
    float mLookIn = 0;   // until he looks for danger
    bool mIsFrightened = false;
    std::vector<int> mNear;
};

}
