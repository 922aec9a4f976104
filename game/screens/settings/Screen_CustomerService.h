#pragma once

#include "engine/core/Message.h"
#include "game/screens/settings/SettingsPage.h"

namespace Fluvo {

// For players over 12: a button that opens the help page, and one that writes an e-mail to the support.
class Screen_CustomerService : public SettingsPage, private Tessaro::MessageReceiver {
public:
    Screen_CustomerService();

    void covered() override;
    void uncovered() override { mWritten = false; }

protected:
    void prepare() override;
    void closeTowel() override;
    void buttonPressed(int id) override;

private:
    bool messageRx(Tessaro::Message& message) override;

    bool mWantsToWrite = false;   // waiting to hear whether there is a connection
    bool mWritten = false;        // an e-mail was begun; the button does nothing until the player is back
};

}
