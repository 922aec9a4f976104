/*
 * Fades a text in with a small movement and fades it out again when dismissed. enter() and back()
 * each run a tween over _show(), which works out opacity, position and scale from its arguments
 * and mBaseY.
 */
#include "game/screens/popups/Screen_FullScreenAlert.h"

#include "engine/actions/Action_Callback.h"
#include "engine/actions/Action_Tween.h"
#include "engine/scene/Tween.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kText = 100;
constexpr int kDismiss = 200;
constexpr float kSeconds = 0.5f;

}

Screen_FullScreenAlert::Screen_FullScreenAlert() : WidgetScreen(kScreenFullScreenAlert) {}

void Screen_FullScreenAlert::enter() {
    if (!loadLayout("/Fluvo/Data/SN_FullScreenAlert.xml"))
        return;
    auto& label = mWidgets.neededWidget<Widget_Label>(kText);
    // Has to be read before the first _show(), which moves the label. Later positions start from
    // this value, so they don't add up.
    mBaseY = label.getLocalPosition2D().y;
    if (!mText.empty())
        label.setText(mText);
    _show(0, -1);
    mTimeline.add<Action_Tween>(0, kSeconds, [this](float t) { _show(t, -1); });
}

// `t` is 0 for hidden and 1 for shown. The text comes from above (`side` -1) and leaves downwards (1).
void Screen_FullScreenAlert::_show(float t, float side) {
    constexpr float kWay = 40;
    const float e = Tween::getEaseFunction("dual quadratic", 1)(t, 0, 1, 1);
    mWidgets.visitWidgets([&](Widget& widget) { widget.setOpacity(e); });
    Widget& label = mWidgets.neededWidget(kText);
    // Coming in, e = 0.5 puts the label 20 above its place at scale 0.75; e = 1 gives its place
    // and full size.
    label.setLocalPosition(Vector2(label.getLocalPosition2D().x, mBaseY + side * kWay * (1 - e)));
    label.setLocalScale(Vector2(0.5f + 0.5f * e, 0.5f + 0.5f * e));
}

void Screen_FullScreenAlert::buttonPressed(int id) {
    if (id == kDismiss)
        back();
}

void Screen_FullScreenAlert::back() {
    if (std::exchange(mClosing, true))
        return;
    // An opening tween that is still running would otherwise work against the closing one.
    mTimeline.clearAllTracks();
    mTimeline.add<Action_Tween>(0, kSeconds, [this](float t) { _show(1 - t, 1); });
    mTimeline.add<Action_Callback>(0, [this] { ScreenManager::change({.closes = {this}}); });
}

}
