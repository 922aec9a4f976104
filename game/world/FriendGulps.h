#pragma once

#include "game/data/Kinds.h"

namespace Fluvo {

// One hears the friend drink, gulp after gulp, however fast it comes; the fuller he is, the higher.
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
