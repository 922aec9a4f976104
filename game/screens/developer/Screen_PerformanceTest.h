#pragma once

#include "game/play/QualityCheck.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// Runs above a level that goes on, and finds the quality at which this device can draw it.
class Screen_PerformanceTest : public WidgetScreen {
public:
    Screen_PerformanceTest() : WidgetScreen(kScreenPerformanceTest) {}

    void enter() override;
    void update(bool isTop, float dt) override;
    void draw(int pass) override;
    void back() override {}   // it closes by itself

private:
    void _finish();

    QualityCheck mCheck;
    bool mHasLayout = false;
};

}
