#pragma once

#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// Shows the achievements one by one, and reports them to test their notices. The player's own progress stays.
class Screen_AchievementTest : public WidgetScreen {
public:
    Screen_AchievementTest();

    void enter() override;

protected:
    void buttonPressed(int id) override;

private:
    void _show();
    void _report();

    int mShown = 0;   // index, sorted by id
};

}
