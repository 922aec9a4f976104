#pragma once

#include "game/screens/popups/NoticePopup.h"

namespace Fluvo {

// Shown if this version of the game is too old to be played. The only button opens the page with the new
// version, and the popup can't be closed.
class Screen_ForceUpdate : public NoticePopup {
public:
    Screen_ForceUpdate();

    void enter() override;

protected:
    void dismiss() override {}
    void buttonPressed(int id) override;
};

}
