#pragma once

#include "game/data/FluvoGame.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// An empty screen, kept for links that open it, since levels now show their hints themselves. All touches go
// to the screen below.
class Screen_VisualHints : public WidgetScreen {
public:
    Screen_VisualHints() : WidgetScreen(kScreenVisualHints) {}

    void enter() override {
        FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", "screen_visual_hints"}});
    }
    bool blocksInput() override { return false; }
};

}
