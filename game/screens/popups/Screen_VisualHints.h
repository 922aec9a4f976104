#pragma once

#include "game/data/FluvoGame.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// Kept for links that name it. A level shows its hints itself, so this one has nothing to show, and lets
// everything through to the screen below.
class Screen_VisualHints : public WidgetScreen {
public:
    Screen_VisualHints() : WidgetScreen(kScreenVisualHints) {}

    void enter() override {
        FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", "screen_visual_hints"}});
    }
    bool blocksInput() override { return false; }
};

}
