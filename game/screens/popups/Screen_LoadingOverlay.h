#pragma once

#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// Water, and one word, while a screen loads beside it.
class Screen_LoadingOverlay : public WidgetScreen {
public:
    Screen_LoadingOverlay();

    void enter() override { loadLayout("/Fluvo/Data/SN_LoadingOverlay.xml"); }
};

}
