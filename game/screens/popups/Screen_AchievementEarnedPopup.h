#pragma once

#include "game/screens/popups/NoticePopup.h"

namespace Fluvo {

// Shows the achievement "ACH_ID" that the player has just earned. If it brings a duck home, the duck's card
// follows.
class Screen_AchievementEarnedPopup : public NoticePopup {
public:
    Screen_AchievementEarnedPopup();

    void loadPropertyList(const Tessaro::PropertyList& properties) override;
    void enter() override;

protected:
    void buttonPressed(int id) override;
    void onAnimationFinished(bool opened, bool closed) override;

private:
    std::string mId;
};

}
