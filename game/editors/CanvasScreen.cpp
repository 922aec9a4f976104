/*
 * Shows a world through a movable view and turns the gestures on one canvas widget into calls that
 * derived screens can override. The view is a centre and a size in world units, and drawing and
 * both conversions of positions depend on it. Movements are offered to the derived screen first;
 * if it returns false, the view itself moves or zooms.
 */
#include "game/editors/CanvasScreen.h"

#include "engine/render/Projection.h"
#include "engine/render/TextureManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/Inks.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/widgets/Widget_Canvas.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kKeySound = 149;
constexpr float kUsualWidth = 64;
constexpr float kNearest = 2, kFarthest = 1000;   // widths of the view
constexpr float kNearer = 0.9f;                   // factor of the width for each notch of the wheel

}

CanvasScreen::CanvasScreen(int screenId, int canvas) : WidgetScreen(screenId), mCanvas(canvas) {
    mWidgets.setMultiTouch(true);
    // The size must be set before pixel(), toWorld() or toPixel() is used, since their scale comes
    // from it.
    showWidth(kUsualWidth);
}

// The height follows the screen's shape, so that nothing looks stretched: a width of 64 on a
// screen of 1000 by 500 gives a height of 32.
void CanvasScreen::showWidth(float width) {
    const Vector2 screen = mWidgets.getScreenSize();
    width = std::clamp(width, kNearest, kFarthest);
    mSize = {width, width * screen.y / screen.x};
}

// Each notch multiplies the width, so zooming feels alike at all sizes: from 64, one notch gives
// 57.6 and two give 51.84. Negative notches widen the view.
void CanvasScreen::turnWheel(float notches) { showWidth(mSize.x * std::pow(kNearer, notches)); }

float CanvasScreen::pixel() const { return mSize.x / mWidgets.getScreenSize().x; }

// Pixels count downwards but the world's y goes up, hence the minus. With 0.05 units per pixel, a
// point 100 pixels right of the middle and 100 above it is at the centre plus (5, 5).
Vector2 CanvasScreen::toWorld(Vector2 at) const {
    const Vector2 fromCentre = at - mWidgets.getScreenSize() / 2;
    return mCentre + Vector2(fromCentre.x, -fromCentre.y) * pixel();
}

// The inverse of toWorld(); the two must change together.
Vector2 CanvasScreen::toPixel(Vector2 place) const {
    const Vector2 fromCentre = (place - mCentre) / pixel();
    return mWidgets.getScreenSize() / 2 + Vector2(fromCentre.x, -fromCentre.y);
}

void CanvasScreen::draw(int pass) {
    if (pass != 0) {   // below another screen, only the world is visible
        if (ScreenManager::peekTop() == this)
            drawWidgets();
        return;
    }
    useWorldProjection(mCentre, mSize);
    drawWorld();
}

// Sounds when a finger touches a button, not when it is lifted. Other widgets stay quiet.
void CanvasScreen::playWidgetSound(Widget& widget, WidgetFingerEvent event) {
    const auto* button = dynamic_cast<const Widget_PushButton*>(&widget);
    if (button && !button->silent && event == kFingerDown)
        SoundManager::getInstancePtr()->playSound(kKeySound);
}

void CanvasScreen::onWidgetUpdated(int id, WidgetUpdateRecord& record, Widget& widget) {
    const auto* canvas = dynamic_cast<const Widget_Canvas*>(&widget);
    if (!canvas || id != mCanvas)
        return WidgetScreen::onWidgetUpdated(id, record, widget);
    const auto& fingers = canvas->getFingers();
    switch (record.gesture) {
    case Widget_Canvas::kDown:
        return fingerDown(toWorld(fingers.front().position));
    case Widget_Canvas::kMoved: {
        const auto& finger = fingers.front();
        // Until the finger has stayed too long or gone too far for a tap, its movement is ignored,
        // so a shaky tap doesn't drag anything. That first bit isn't made up for later, since only
        // the step from `previous` is used.
        const bool isTapYet = finger.seconds <= canvas->tapDuration &&
                              distance(finger.start, finger.position) <= canvas->tapDistance;
        if (isTapYet)
            return;
        const Vector2 now = toWorld(fingers.front().position), before = toWorld(fingers.front().previous);
        // The view goes against the finger, which keeps the same place under it: a finger that
        // moves 2 units right shifts the centre 2 units left.
        if (!fingerMoved(now, before))
            mCentre += before - now;
        return;
    }
    case Widget_Canvas::kTwoFingers: {
        // All four positions are converted before the view changes, so they share one scale and
        // centre.
        const Vector2 a = toWorld(fingers[0].position), b = toWorld(fingers[1].position);
        const Vector2 oldA = toWorld(fingers[0].previous), oldB = toWorld(fingers[1].previous);
        const Vector2 way = b - a, oldWay = oldB - oldA;
        // The cross and dot products give the signed angle between the old and the new direction.
        // From (1, 0) to (0, 1) they are 1 and 0, which makes a quarter turn counter-clockwise.
        const Pair pair{.turn = std::atan2(oldWay.x * way.y - oldWay.y * way.x, dot(oldWay, way)),
                        .stretch = way.length() - oldWay.length(),
                        .movement = (a + b - oldA - oldB) / 2};
        if (fingersMoved(pair))
            return;
        mCentre -= pair.movement;
        // Spreading the fingers by 4 units narrows a view of 64 to 60, which zooms in.
        return showWidth(mSize.x - pair.stretch);
    }
    case Widget_Canvas::kReleased:
        // Derived screens get the tap before fingersLifted(). A gesture that ends with kLetGo
        // brings no tap.
        tapped(toWorld(canvas->getReleased().front().position));
        return fingersLifted();
    case Widget_Canvas::kLetGo:
        return fingersLifted();
    default:
        return;
    }
}

// The dark line is drawn first and shows 3 pixels on either side of the coloured one. Widths are
// multiplied by pixel(), so they look the same at any zoom.
void CanvasScreen::drawCasedLine(Vector2 from, Vector2 to, Color color, float width) {
    constexpr float kRim = 6;
    mBatch.drawLine(from, to, (width + kRim) * pixel(), Inks::kBark);
    mBatch.drawLine(from, to, width * pixel(), color);
}

// Does nothing if the screen has no such label. enable() and setPicture() treat a missing widget
// in the same way.
void CanvasScreen::say(int label, const std::string& words) const {
    if (auto* widget = mWidgets.getWidget<Widget_Label>(label))
        widget->setText(words);
}

void CanvasScreen::enable(int button, bool enabled) const {
    if (Widget* widget = mWidgets.getWidget(button))
        widget->setEnabled(enabled);
}

void CanvasScreen::setPicture(int button, const std::string& texture) const {
    // Replaces only the picture of the normal state.
    if (Widget* widget = mWidgets.getWidget(button))
        widget->setTexture(Widget_PushButton::kNormal, TextureManager::getManager()->getTexture(texture));
}

}
