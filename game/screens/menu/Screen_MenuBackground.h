#pragma once

#include "game/flow/Transitions.h"
#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// A landscape behind the menus. When the player goes to another menu, its layers slide, the near ones faster.
class Screen_MenuBackground : public WidgetScreen, public GlidingBackground {
public:
    Screen_MenuBackground();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void update(bool isTop, float dt) override;

    // With `singlePhase`, the landscape starts at full speed and only slows down. Otherwise, it speeds up
    // first.
    void setScrollDirection(Vector2 direction, bool singlePhase, float seconds) override;

private:
    Vector2 mDirection;
    bool mSinglePhase = false;
    float mDuration = 0;
    float mRemaining = 0;
};

}
