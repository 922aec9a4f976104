#pragma once

#include "game/screens/settings/SettingsPage.h"

namespace Fluvo {

// Switches music and sound on and off, for use outside the settings. A mark beside each button shows whether
// it is on.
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
