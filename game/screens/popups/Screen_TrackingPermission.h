#pragma once

#include "game/screens/popups/NoticePopup.h"

namespace Fluvo {

// Asks the player once whether the game may record how they play.
class Screen_TrackingPermission : public NoticePopup {
public:
    Screen_TrackingPermission();

    void enter() override;

protected:
    void dismiss() override {}   // the player must answer
    void buttonPressed(int id) override;
};

}
