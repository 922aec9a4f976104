#pragma once

#include "game/screens/popups/NoticePopup.h"

namespace Fluvo {

// Offers two kinds of help. One shows how to win the level, which costs one of the player's hints the first
// time in each level. The other explains the things in the level.
class Screen_Help : public NoticePopup {
public:
    explicit Screen_Help(int screenId) : NoticePopup(screenId) {}

    void enter() override;

protected:
    void buttonPressed(int id) override;
    void onAnimationFinished(bool opened, bool closed) override;

private:
    int mWanted = 0;   // the message that starts the chosen help; 0: none
};

}
