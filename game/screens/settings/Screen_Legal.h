#pragma once

#include "game/screens/settings/SettingsPage.h"

namespace Fluvo {

// Terms, privacy, and the licences of the software in the game. They open outside the game.
class Screen_Legal : public SettingsPage {
public:
    Screen_Legal() : SettingsPage({kScreenLegal, "screen_legal", "/Fluvo/Data/SN_Legal.xml"}) {}

protected:
    void buttonPressed(int id) override;
};

}
