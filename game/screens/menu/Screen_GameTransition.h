#pragma once

#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// Made to be shown between the menus and a level, where it unloads what only the menus need. At present,
// nothing opens it: the game uses the transitions in game/flow/Transitions.h.
class Screen_GameTransition final : public WidgetScreen {
public:
    Screen_GameTransition();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void update(bool isTop, float dt) override;
    void draw(int pass) override;
    void back() override {}   // the level replaces it

private:
    bool mUnloads = false;
    int mFrames = 0;
};

}
