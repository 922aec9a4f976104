#pragma once

#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// The ground in which the settings hang.
class Screen_SettingsBackground : public WidgetScreen {
public:
    Screen_SettingsBackground();

    void enter() override;
    void draw(int pass) override;
};

}
