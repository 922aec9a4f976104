#pragma once

#include "game/screens/popups/NoticePopup.h"

namespace Fluvo {

// Says once whose terms the game has.
class Screen_PelloriaTerms : public NoticePopup {
public:
    Screen_PelloriaTerms();

    void enter() override;

protected:
    void buttonPressed(int id) override;
    void closeTowel() override;
};

}
