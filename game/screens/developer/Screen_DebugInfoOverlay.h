#pragma once

#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// Above all screens: frames a second, the program's memory, and which screens lie on each other.
class Screen_DebugInfoOverlay : public WidgetScreen {
public:
    Screen_DebugInfoOverlay();
    ~Screen_DebugInfoOverlay() override;

    static void toggle();

    void enter() override;
    void update(bool isTop, float dt) override;

private:
    int mFrames = 0;
    float mSeconds = 0;   // in which they were counted
};

}
