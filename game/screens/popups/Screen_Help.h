#pragma once

#include "game/screens/popups/NoticePopup.h"

namespace Fluvo {

// Offers to show how a level is won. That takes one of the player's hints, once for each level.
class Screen_Help : public NoticePopup {
public:
    explicit Screen_Help(int screenId) : NoticePopup(screenId) {}

    void enter() override;

protected:
    void buttonPressed(int id) override;
    void onAnimationFinished(bool opened, bool closed) override;

private:
    bool mIsHintWanted = false;
};

}
