#pragma once

#include "game/screens/settings/SettingsPage.h"

namespace Fluvo {

// Music and sound, for use outside the settings: two buttons, each with a mark while it is on.
class Screen_Audio : public SettingsPage {
public:
    Screen_Audio();

protected:
    void prepare() override;
    void buttonPressed(int id) override;

private:
    void _showMarks();
};

}
