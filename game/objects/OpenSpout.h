#pragma once

#include "game/objects/PouringSpout.h"

namespace Fluvo {

// Pours until it is empty. Timers in the level file, "Timer0" and so on, can make it pause.
class OpenSpout : public PouringSpout {
public:
    using PouringSpout::PouringSpout;

protected:
    void pour(float dt) override {
        if (currentTimer())
            mIsOn = currentTimer()->isOn;
        PouringSpout::pour(dt);
    }
};

}
