#pragma once

#include "engine/core/Lifetime.h"
#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// The dresser itself, empty. It glides in, out of the button that was pressed if there is one, opens the page
// that stands on its shelves, and glides away when that one has gone.
class Screen_ScrollGroupTransition : public WidgetScreen {
public:
    Screen_ScrollGroupTransition();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void exit() override;
    void uncovered() override;
    void update(bool isTop, float dt) override;
    void back() override {}   // its page will hear the next one

private:
    void _place(float share) const;

    PropertyList mProperties;   // handed on to the page
    Tessaro::LivePtr<Widget> mPressed;
    Vector2 mFrom, mHome;   // of the dresser
    float mScaleFrom = 1;
    float mShare = 0;   // of the way
    bool mIsPageOpen = false;
    bool mIsLeaving = false;
};

}
