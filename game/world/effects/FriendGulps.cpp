/*
 * Queues new sips and plays them as single gulps, at least 0.15 seconds apart.
 */
#include "game/world/effects/FriendGulps.h"

#include "engine/sound/SoundManager.h"

namespace Fluvo {

namespace {

constexpr int kSounds[kCharacterCount] = {20, 21, 500};
constexpr float kSeconds = 0.15f;   // seconds between two gulps
constexpr float kRise = 0.05f;      // added to the pitch with each gulp
constexpr float kGrumbosDepth = 0.4f;

}

void FriendGulps::update(float dt, int newSips) {
    mToHear += newSips;
    mSinceLast += dt;
    if (mToHear == 0 || mSinceLast < kSeconds)
        return;
    --mToHear;
    mSinceLast = 0;
    // Each fifth gulp repeats the pitch before it: gulps 1 to 4 give 0.55 to 0.7, the fifth stays
    // at 0.7, the sixth gives 0.8.
    if (++mHeard % 5 != 0)
        mPitch = 0.5f + kRise * float(mHeard);
    Tessaro::SoundManager::getInstancePtr()->playSound(kSounds[mWho], 1,
                                                       mPitch - (mWho == kGrumbo ? kGrumbosDepth : 0.0f));
}

}
