#pragma once

#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// Shows above all screens: frames per second, the program's memory, and the ids of the open screens.
class Screen_DebugInfoOverlay : public WidgetScreen {
public:
    Screen_DebugInfoOverlay();
    ~Screen_DebugInfoOverlay() override;

    static void toggle();

    void enter() override;
    void update(bool isTop, float dt) override;

private:
    int mFrames = 0;
    float mSeconds = 0;   // since the frames were last counted
};

}
