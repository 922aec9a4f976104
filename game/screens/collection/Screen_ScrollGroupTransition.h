#pragma once

#include "engine/core/Lifetime.h"
#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// The dresser without a page. It slides in, out of the pressed button if there is one, opens the page on its
// shelves, and slides out when the page has closed.
class Screen_ScrollGroupTransition : public WidgetScreen {
public:
    Screen_ScrollGroupTransition();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void exit() override;
    void uncovered() override;
    void update(bool isTop, float dt) override;
    void back() override {}   // only its page can be closed

private:
    void _place(float share) const;

    PropertyList mProperties;   // passed on to the page
    Tessaro::LivePtr<Widget> mPressed;
    Vector2 mFrom, mHome;   // positions of the dresser
    float mScaleFrom = 1;
    float mShare = 0;   // how far it has slid in, 0 to 1
    bool mIsPageOpen = false;
    bool mIsLeaving = false;
};

}
