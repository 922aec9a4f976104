/*
 * Moves an empty dresser in, opens the requested page over it, and moves the dresser out again.
 * loadPropertyList must come before enter, which needs the pressed button and the color from it.
 * From then on, update drives everything through mShare: it rises to 1, the page opens, uncovered
 * reverses the direction, and at 0 the screen closes.
 */
#include "game/screens/collection/Screen_ScrollGroupTransition.h"

#include "engine/render/TextureManager.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/StoryLayout.h"

#include <algorithm>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets { kSoil = 1, kDresser = 30, kTop, kBottom };
constexpr float kSecondsIn = 0.375f;
constexpr float kSecondsOut = 0.25f;

}

Screen_ScrollGroupTransition::Screen_ScrollGroupTransition() : WidgetScreen(kScreenScrollGroupTransition) {}

void Screen_ScrollGroupTransition::loadPropertyList(const PropertyList& properties) {
    mProperties = properties;
    // mPressed stays null without these keys, or if the screen or its widget isn't found. The
    // dresser then comes from below.
    if (!properties.keyExists("CurrentScreen") || !properties.keyExists("WidgetPressed"))
        return;
    GameScreen* screen = ScreenManager::getScreenWithName(properties.getInt("CurrentScreen"));
    if (screen && screen->getWidgetManager())
        mPressed = screen->getWidgetManager()->getWidget(properties.getInt("WidgetPressed"));
}

void Screen_ScrollGroupTransition::enter() {
    auto* dresser = loadLayout(StoryLayout::find("/Fluvo/Data/SN_ScrollGroup_Transition.xml"))
                        ? mWidgets.getWidget<Widget_Label>(kDresser)
                        : nullptr;
    // update runs even after this early return, so the page can still open without the animation.
    if (!dresser)
        return;
    for (int part : {kDresser, kTop, kBottom})
        if (auto* label = mWidgets.getWidget<Widget_Label>(part))
            label->textureColor = mProperties.getColor("BackgroundColor");
    mHome = dresser->getLocalPosition2D();
    // The start is one screen height below the end: with a height of 600, a dresser that belongs
    // at y = 300 starts at 900.
    mFrom = mHome + Vector2(0, mWidgets.getScreenSize().y);
    if (mPressed) {
        mFrom = mPressed->getWorldPosition2D();
        // A button 120 wide and a dresser 960 wide give 0.125, so both look equally wide at the
        // start.
        mScaleFrom = mPressed->getScaledSize().x / dresser->getSize().x;
    }
    _place(0);
}

// The button may still be hidden if this screen goes before mShare is back at 0.
void Screen_ScrollGroupTransition::exit() {
    if (mPressed)
        mPressed->setOpacity(1);
}

// Before the page has opened, being uncovered must not send the dresser back.
void Screen_ScrollGroupTransition::uncovered() { mIsLeaving = mIsPageOpen; }

void Screen_ScrollGroupTransition::update(bool isTop, float dt) {
    WidgetScreen::update(isTop, dt);
    if (mShare == 0 && TextureManager::getManager()->isBusy())
        return;   // waits for textures, but only before the dresser starts to move
    // The clamp yields exactly 0 and 1, which the comparisons below rely on. With dt = 0.1, coming
    // in takes four updates and leaving takes three.
    mShare = std::clamp(mShare + (mIsLeaving ? -dt / kSecondsOut : dt / kSecondsIn), 0.0f, 1.0f);
    _place(mShare);
    if (mIsLeaving && mShare == 0)
        return close();
    // mShare stays at 1 while the page is open, so the flag keeps later updates from opening it
    // again.
    if (mShare < 1 || std::exchange(mIsPageOpen, true))
        return;
    PropertyList page = mProperties;
    if (page.keyExists("BonusLevelType"))
        page.setValueForKey("CurrentTabValue", page.getInt("BonusLevelType"));
    // If the page can't be opened, no uncovered would follow, so the dresser turns back at once.
    mIsLeaving = !ScreenManager::change({.opens = {{page.getInt("NextScreen"), page}}});
}

void Screen_ScrollGroupTransition::_place(float share) const {
    Widget* dresser = mWidgets.getWidget(kDresser);
    Widget* soil = mWidgets.getWidget(kSoil);
    if (!dresser || !soil)
        return;
    // At share 0.5, left is 0.25: three quarters of the way are done. With mScaleFrom = 0.125, the
    // scale is then about 0.78.
    const float left = (1 - share) * (1 - share);   // the dresser slows down as it arrives
    dresser->setOpacity(share > 0 ? 1 : 0);         // hidden while its pictures may still be loading
    if (mPressed)                                   // setVisible would also show children that are hidden
        mPressed->setOpacity(share > 0 ? 0 : 1);
    dresser->setLocalPosition(lerp(mHome, mFrom, left));
    const float scale = 1 + (mScaleFrom - 1) * left;
    dresser->setLocalScale(Vector2(scale, scale));
    soil->setOpacity(share);
}

}
