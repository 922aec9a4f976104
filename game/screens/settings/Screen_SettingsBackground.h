#pragma once

#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// The soil behind the settings.
class Screen_SettingsBackground : public WidgetScreen {
public:
    Screen_SettingsBackground();

    void enter() override;
    void draw(int pass) override;
};

}
