#pragma once

#include "engine/core/Message.h"
#include "game/screens/settings/SettingsPage.h"

namespace Fluvo {

// Who made the game, and which version this is.
class Screen_Credits : public SettingsPage, private Tessaro::MessageReceiver {
public:
    Screen_Credits();

protected:
    void prepare() override;

private:
    bool messageRx(Tessaro::Message& message) override;
};

}
