#pragma once

#include "game/screens/developer/FrameRateTest.h"
#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// Lies over a level that goes on, and finds the quality in which this device can draw it.
class Screen_PerformanceTest : public WidgetScreen {
public:
    Screen_PerformanceTest();

    void enter() override;
    void update(bool isTop, float dt) override;
    void draw(int pass) override;
    void back() override {}   // it ends by itself

private:
    void _finish();

    FrameRateTest mTest;
    bool mIsFinished = false;
};

}
