#pragma once

#include "game/screens/popups/NoticePopup.h"

namespace Fluvo {

// This version is too old to be played. Its one button leads to where the new one is, and nothing closes it.
class Screen_ForceUpdate : public NoticePopup {
public:
    Screen_ForceUpdate();

    void enter() override;

protected:
    void dismiss() override {}
    void buttonPressed(int id) override;
};

}
