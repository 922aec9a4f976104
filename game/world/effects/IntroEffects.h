#pragma once

#include "engine/actions/ActionTimeline.h"
#include "engine/core/Vector2.h"
#include "game/data/Kinds.h"

namespace Fluvo {

using Tessaro::Vector2;

struct LevelParts;

// Effects that the gameplay screen starts in a level, mostly to explain a challenge before play.
class IntroEffects {
public:
    explicit IntroEffects(LevelParts& level) : mLevel(level) {}

    void spawnRingBurst(Vector2 centre, float scale);
    void wrapInClouds(Vector2 centre);   // hides a friend while another one moves in
    void spawnSparkBurst(Vector2 point, int stars = 40, float speed = 0.12f);

    // The ducks grow, disappear, and come back as those of another friend.
    void playDuckSwapSequence();
    void applyCharacterToDucks();   // the same, at once

    // Turns all rock far from the friend into rock that the drill can break: row by row within a second, or
    // at once.
    void startRowSweep();
    void convertFarRock();

    void followHand(FluidType kind, Vector2 hand);   // some fluid flies to a hand that pulls it

    void update(float dt);   // call it once per frame

private:
    enum Track { kSweep, kSwap, kTracks };
    void _sweepNextRow();
    void _sparkleDucks();
    template <class F> void _forEachSwapped(F&& f);

    LevelParts& mLevel;
    Tessaro::ActionTimeline mTimeline{kTracks};
    int mRow = 0;
};

}
