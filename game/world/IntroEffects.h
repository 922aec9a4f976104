#pragma once

#include "engine/actions/ActionTimeline.h"
#include "engine/core/Vector2.h"

namespace Fluvo {

using Tessaro::Vector2;

class LevelFingers;
struct LevelParts;

// What the gameplay screen has a level perform: to explain a challenge before play, and in its effects.
class IntroEffects {
public:
    IntroEffects(LevelParts& level, LevelFingers& fingers);

    void spawnRingBurst(Vector2 centre, float scale);
    void wrapInClouds(Vector2 centre);   // a friend, for as long as he needs to change places
    void spawnSparkBurst(Vector2 point, int stars = 40, float speed = 0.12f);

    // Ducks of another friend: they swell, vanish and come back changed.
    void playDuckSwapSequence();
    void applyCharacterToDucks();

    // Far from the friend all rock turns to rock that the drill can break: row by row, in a second, or at
    // once.
    void startRowSweep();
    void convertFarRock();

    // A finger that nobody sees works with the challenge's tool beside the friend.
    void setInvisibleFinger(bool isDown);

    void update(float dt);   // once a frame

private:
    enum Track { kSweep, kSwap, kTracks };
    void _sweepNextRow();
    void _sparkleDucks();
    template <class F> void _forEachSwapped(F&& f);

    LevelParts& mLevel;
    LevelFingers& mFingers;
    Tessaro::ActionTimeline mTimeline{kTracks};
    int mRow = 0;
};

}
