#pragma once

#include "game/screens/popups/NoticePopup.h"

namespace Fluvo {

// Offers help: to show how the level is won, which costs one of the player's hints, once for each level; or
// to explain the things in it.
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
