#pragma once

#include "engine/core/Message.h"
#include "game/screens/settings/SettingsPage.h"

namespace Fluvo {

// Where grown-ups find help: a page of answers, and a letter to us.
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

    bool mWantsToWrite = false;   // as soon as it is known whether there is a connection
    bool mWritten = false;        // one letter at a time
};

}
