#pragma once

#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// Shows water and a short text while a screen loads in the background.
class Screen_LoadingOverlay : public WidgetScreen {
public:
    Screen_LoadingOverlay();

    void enter() override { loadLayout("/Fluvo/Data/SN_LoadingOverlay.xml"); }
};

}
