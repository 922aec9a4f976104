#pragma once

#include "game/objects/PouringSpout.h"

namespace Fluvo {

// Pours until it is empty. The timers in a level file can make it pause.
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
