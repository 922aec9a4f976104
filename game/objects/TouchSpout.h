#pragma once

#include "game/objects/PouringSpout.h"

namespace Fluvo {

// Pours while a finger touches it.
class TouchSpout : public PouringSpout {
public:
    TouchSpout(Vector2 position, Vector2 scale, float angle = 0);

    void touchDown(Vector2 position) override;
    void touchMoved(Vector2, Vector2) override {}
    void touchUp(Vector2 position) override;
    bool keepsFinger(Vector2 position) const override;

protected:
    // It pours only what it gets from other spouts.
    void becomeOutlet() override { setSupply(kWater, 0, 0); }
};

}
