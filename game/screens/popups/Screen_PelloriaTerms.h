#pragma once

#include "game/screens/popups/NoticePopup.h"

namespace Fluvo {

// Tells the player once whose terms apply to the game.
class Screen_PelloriaTerms : public NoticePopup {
public:
    Screen_PelloriaTerms();

    void enter() override;

protected:
    void buttonPressed(int id) override;
    void closeTowel() override;
};

}
