#pragma once

#include "game/screens/popups/NoticePopup.h"

namespace Fluvo {

// Offers to show how a level is won, which takes one of the player's hints, once for each level; or to say
// what the things in it do.
class Screen_Help : public NoticePopup {
public:
    explicit Screen_Help(int screenId) : NoticePopup(screenId) {}

    void enter() override;

protected:
    void buttonPressed(int id) override;
    void onAnimationFinished(bool opened, bool closed) override;

private:
    int mWanted = 0;   // the message that brings it
};

}
