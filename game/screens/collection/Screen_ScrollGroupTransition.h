#pragma once

#include "engine/core/Lifetime.h"
#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// The transition to a page of the dresser. An empty dresser grows out of the pressed button, or slides in
// from below if there is none. Then the page opens. Once the page has closed, the dresser goes back the
// same way.
class Screen_ScrollGroupTransition : public WidgetScreen {
public:
    Screen_ScrollGroupTransition();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void exit() override;
    void uncovered() override;
    void update(bool isTop, float dt) override;
    void back() override {}   // the player closes the page instead

private:
    void _place(float share) const;

    PropertyList mProperties;   // passed on to the page
    Tessaro::LivePtr<Widget> mPressed;
    Vector2 mFrom, mHome;   // where the dresser starts, and where it ends up
    float mScaleFrom = 1;
    float mShare = 0;   // how far the dresser has come in, 0 to 1
    bool mIsPageOpen = false;
    bool mIsLeaving = false;
};

}
