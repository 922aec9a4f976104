#pragma once

#include "game/screens/popups/NoticePopup.h"

namespace Fluvo {

// Asks once whether the game may learn from how it is played.
class Screen_TrackingPermission : public NoticePopup {
public:
    Screen_TrackingPermission();

    void enter() override;

protected:
    void dismiss() override {}   // the player must answer
    void buttonPressed(int id) override;
};

}
