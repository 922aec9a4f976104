#pragma once

#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// Leafs through all achievements and reports them, to see their notices. The player's own stay as they were.
class Screen_AchievementTest : public WidgetScreen {
public:
    Screen_AchievementTest();

    void enter() override;

protected:
    void buttonPressed(int id) override;

private:
    void _show();
    void _report();

    int mShown = 0;   // in the order of their names
};

}
