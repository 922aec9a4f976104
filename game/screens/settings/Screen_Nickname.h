#pragma once

#include "game/screens/settings/SettingsPage.h"

#include <string>

namespace Fluvo {

// Lets players enter the name that their friends see. The keyboard has capital letters and digits.
class Screen_Nickname : public SettingsPage {
public:
    Screen_Nickname() : SettingsPage({kScreenNickname, "screen_nickname", "/Fluvo/Data/SN_NickName.xml"}) {}

    void update(bool isTop, float dt) override;

protected:
    void buttonPressed(int id) override;

private:
    std::string mName;
};

}
