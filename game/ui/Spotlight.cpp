/*
 * Fades a dark, screen-sized widget in and out, and lifts the lit widgets by as many layers as its
 * own so that they stay in front. shineOn() starts this. switchOff() merely clears a flag:
 * update() then fades the darkness and lowers the widgets at the end, so updates must go on until
 * then.
 */
#include "game/ui/Spotlight.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/ui/Inks.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/WidgetPainter.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kLayer = 40;   // in front of everything else

}

Spotlight::Spotlight(int id) : Widget_FingerCatcher(id, screenMetrics().size / 2, screenMetrics().size) {
    setLayer(kLayer);
    setOpacity(0);
    setVisible(false);
}

void Spotlight::shineOn(std::initializer_list<Widget*> widgets) {
    // Lowers the widgets of an earlier call first. Without this, one that is lit twice in a row
    // would end up 40 layers too high.
    _raise(-kLayer);
    mLit.assign(widgets.begin(), widgets.end());
    _raise(kLayer);
    mIsOn = true;
    setVisible(true);
}

void Spotlight::_raise(int layers) {
    for (const LivePtr<Widget>& lit : mLit)
        if (lit)
            WidgetManager::visitBelow(*lit.get(),
                                      [=](Widget& part) { part.setLayer(part.getLayer() + layers); });
}

// Refuses fingers on the first lit widget, and all fingers once switched off, even while the
// darkness is still fading.
bool Spotlight::acceptNewFingerDown(const FingerInfo& finger) {
    const Widget* button = mLit.empty() ? nullptr : mLit.front().get();
    return mIsOn && !(button && button->getTouchBounds().contains(finger.position)) &&
           Widget_FingerCatcher::acceptNewFingerDown(finger);
}

bool Spotlight::update(WidgetUpdateRecord& record, float dt) {
    constexpr float kSeconds = 0.4f;
    // A full fade takes 0.4 seconds, so a step of 0.1 changes the opacity by 0.25.
    setOpacity(std::clamp(getOpacity() + (mIsOn ? dt : -dt) / kSeconds, 0.0f, 1.0f));
    // True again in later updates while switched off, but mLit is empty by then, so nothing is
    // lowered twice.
    if (!mIsOn && getOpacity() == 0) {
        _raise(-kLayer);
        mLit.clear();
        setVisible(false);
    }
    return Widget_FingerCatcher::update(record, dt);
}

void Spotlight::paint(const WidgetPainter& painter) const {
    constexpr float kDarkness = 0.45f;
    painter.plain({.size = painter.size, .color = faded(Inks::kDark, kDarkness)});
}

}
