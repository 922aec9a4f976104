#pragma once

#include "engine/core/Message.h"
#include "game/screens/settings/SettingsPage.h"

namespace Fluvo {

// Help for adults: a page with answers, and an e-mail to the support.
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

    bool mWantsToWrite = false;   // when it is known whether there is a connection
    bool mWritten = false;        // one e-mail at a time
};

}
