#pragma once

#include "engine/core/Vector2.h"

namespace Fluvo {

struct CollectibleReport;
struct Stage;

// A lost thing that was dug out flies from the soil to its place on the screen.
class PickupFlight {
public:
    explicit PickupFlight(Stage& stage) : mStage(stage) {}

    void levelStarted();
    void start(const CollectibleReport& thing);
    void update(float dt);
    void setVisible(bool visible) const;

private:
    void _showBadge(bool isFound) const;

    Stage& mStage;
    float mTimeLeft = 0;
    int mWanted = -1;   // ID of the thing to find in this level; -1: none
    Tessaro::Vector2 mFrom;
    Tessaro::Vector2 mSizeFrom;
    Tessaro::Vector2 mSizeTo;
};

}
