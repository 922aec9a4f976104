#pragma once

#include "engine/core/Message.h"
#include "game/screens/settings/ResetLock.h"
#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// Lets players delete their progress, like the panel in Screen_SettingsProfile, but as a separate screen.
class Screen_SettingsReset : public WidgetScreen, private Tessaro::MessageReceiver {
public:
    Screen_SettingsReset();

    void enter() override;
    void exit() override;

protected:
    void buttonPressed(int id) override;

private:
    bool messageRx(Tessaro::Message& message) override;

    ResetLock mResetLock;
};

}
