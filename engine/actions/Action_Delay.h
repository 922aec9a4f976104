/*
 * Finishes in the first step in which the summed frame times reach the given seconds.
 */
#pragma once

#include "engine/actions/IAction.h"
#include "engine/core/Assert.h"

namespace Tessaro {

class Action_Delay : public IAction {
public:
    explicit Action_Delay(float seconds) : mTimeToDelay(seconds) { TESSARO_ASSERT(mTimeToDelay >= 0.0f); }

protected:
    void start(float) override { mElapsed = 0; }
    /* The first step's time counts too: 0.5 seconds with steps of 0.2 end in the third step. */
    bool step(float dt) override { return (mElapsed += dt) >= mTimeToDelay; }

private:
    float mElapsed = 0;
    float mTimeToDelay;
};

}
