#pragma once

#include "engine/core/Message.h"
#include "game/screens/settings/SettingsPage.h"

namespace Fluvo {

// Shows who made the game, and the version number.
class Screen_Credits : public SettingsPage, private Tessaro::MessageReceiver {
public:
    Screen_Credits();

protected:
    void prepare() override;

private:
    bool messageRx(Tessaro::Message& message) override;
};

}
