/*
 * Checks at most four times a second whether enough water, poison or ooze is falling, and keeps
 * the Thin loop going if so.
 */
#include "game/world/effects/TrickleSound.h"

#include "game/ground/FluidSimulation.h"
#include "game/world/effects/LevelSounds.h"

namespace Fluvo {

void TrickleSound::update(float dt) {
    constexpr float kLook = 0.25f;   // seconds between two checks
    constexpr int kHeard = 5;        // fewer falling drops make no sound
    mSinceLook += dt;
    if (mSinceLook < kLook)
        return;
    mSinceLook = 0;
    // The loop of a pouring spout is enough; Thin then runs out.
    for (const FluidType kind : {kWater, kPoison, kOoze})
        if (mSounds.isKept(LevelSounds::Loop(int(LevelSounds::Pour) + kind)))
            return;
    // Lasts for two checks, so there is no gap before the next one.
    if (_countFalling() >= kHeard)
        mSounds.keep(LevelSounds::Thin, 2 * kLook);
}

int TrickleSound::_countFalling() const {
    constexpr float kFast = 0.15f;   // units a frame
    int falling = 0;
    for (const FluidType kind : {kWater, kPoison, kOoze})
        mFluid.forEach(kind, [&](int particle) {
            // A drop that sank from 10 to 9.8 counts.
            falling += !mFluid.fromCharacter(particle) &&
                       mFluid.trail(particle, 1).y - mFluid.position(particle).y > kFast;
        });
    return falling;
}

}
