#pragma once

#include "game/screens/settings/SettingsPage.h"

namespace Fluvo {

// Opens the terms, the privacy policy and the licences of the software in the game, all outside the game.
class Screen_Legal : public SettingsPage {
public:
    Screen_Legal() : SettingsPage({kScreenLegal, "screen_legal", "/Fluvo/Data/SN_Legal.xml"}) {}

protected:
    void buttonPressed(int id) override;
};

}
