#pragma once

#include "game/play/QualityCheck.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// Measures the frame rate while a level runs below this screen, and lowers the quality until the device can
// keep up.
class Screen_PerformanceTest : public WidgetScreen {
public:
    Screen_PerformanceTest() : WidgetScreen(kScreenPerformanceTest) {}

    void enter() override;
    void update(bool isTop, float dt) override;
    void draw(int pass) override;
    void back() override {}   // the player can't leave before the test is finished

private:
    void _finish();

    QualityCheck mCheck;
    bool mHasLayout = false;
};

}
