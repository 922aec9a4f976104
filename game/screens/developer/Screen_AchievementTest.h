#pragma once

#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// Shows the achievements one by one. A button reports the shown one as earned, to test its notice, but
// doesn't change the player's progress.
class Screen_AchievementTest : public WidgetScreen {
public:
    Screen_AchievementTest();

    void enter() override;

protected:
    void buttonPressed(int id) override;

private:
    void _show();
    void _report();

    int mShown = 0;   // index in the list sorted by id
};

}
