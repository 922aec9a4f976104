#pragma once

#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// Stands between the menus and a level for a moment, and gives back what only the menus need.
class Screen_GameTransition final : public WidgetScreen {
public:
    Screen_GameTransition();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void update(bool isTop, float dt) override;
    void draw(int pass) override;
    void back() override {}   // nobody stays here

private:
    bool mUnloads = false;
    int mFrames = 0;
};

}
