#pragma once

#include "game/data/Kinds.h"

namespace Fluvo {

// Plays the gulps of the friend one after another, however fast the fluid comes. Their pitch rises as the
// friend fills up.
class FriendGulps {
public:
    explicit FriendGulps(Character who) : mWho(who) {}

    void update(float dt, int newSips);

private:
    const Character mWho;
    int mToHear = 0, mHeard = 0;
    float mSinceLast = 0;
    float mPitch = 0.5f;
};

}
