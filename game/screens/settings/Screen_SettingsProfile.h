/*
 * Joins a settings page, a message receiver and a ResetLock into the profile page.
 */
#pragma once

#include "engine/core/Message.h"
#include "game/screens/settings/ResetLock.h"
#include "game/screens/settings/SettingsPage.h"

namespace Fluvo {

// Shows the player's name. A second panel lets them delete their progress.
class Screen_SettingsProfile : public SettingsPage, private Tessaro::MessageReceiver {
public:
    Screen_SettingsProfile();

    // The name may have changed in the nickname popup, so it is read again.
    void uncovered() override { _showName(); }
    void exit() override;

protected:
    void prepare() override;
    void buttonPressed(int id) override;
    void onAnimationFinished(bool opened, bool closed) override;

private:
    bool messageRx(Tessaro::Message& message) override;
    void _showName();
    void _slide(int out, int in, float direction);

    // Built from the inherited mWidgets and mTimeline, which exist before it and outlive it.
    ResetLock mResetLock;
};

}
