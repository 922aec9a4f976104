/*
 * Counts down while it runs and draws the remaining share as a ring. A new button needs refill()
 * and setEnabled(true) before a tap can start it. Taps switch mRunning, update() takes the time
 * off, and the end of the time goes through setEnabled(), which also stops the countdown.
 */
#include "engine/ui/widgets/Widget_TimedButton.h"

#include "engine/ui/Inks.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetPainter.h"
#include "engine/ui/WidgetType.h"

namespace Tessaro {

Widget_TimedButton::Widget_TimedButton(int id, Vector2 position, Vector2 size)
    : Widget(id, WT_TIMED_BUTTON, position, size) {
    Widget::setEnabled(false);
}

void Widget_TimedButton::setEnabled(bool enabled) {
    Widget::setEnabled(enabled);
    // Disabling stops the countdown but keeps the time; enabling doesn't start it again.
    mRunning &= enabled;
}

bool Widget_TimedButton::acceptNewFingerDown(const FingerInfo&) {
    if (!isEnabled())
        return false;
    // Without time left, the tap is taken but changes and reports nothing.
    if (mRunning || mTimeLeft > 0) {
        mRunning = !mRunning;
        reportTap({.flag = true});
    }
    return true;
}

bool Widget_TimedButton::update(WidgetUpdateRecord& record, float dt) {
    // If the flag is set in the record, a stopped button still fills in its time and state.
    if (!mRunning && !record.flag)
        return false;
    mTimeLeft -= dt;
    if (mTimeLeft <= 0) {
        mTimeLeft = 0;
        // This clears mRunning, so the last report has a time of 0 and a `number` of 0.
        setEnabled(false);
    }
    mFrame = (mFrame + 1) % 16;
    record.value = mTimeLeft;
    record.detail = _shareLeft();
    record.number = mRunning;
    return true;
}

void Widget_TimedButton::paint(const WidgetPainter& painter) const {
    const float radius = painter.size.x * 0.5f;
    const float left = 360 * _shareLeft();
    // A ring around the button shows the time that is left. The part of the button without a ring is shaded.
    if (isEnabled())
        painter.pie({}, radius + 4, 0, left, Inks::kWater);
    painter.picture(getTexture(isEnabled() ? kActive : kInactive), {.size = painter.size, .layer = 1});
    if (!isEnabled())
        return;
    if (mRunning && mFrame <= 2)
        painter.pie({}, radius - 3, 0, 360, Inks::kGleam, 2);
    // With a quarter of the time left, the ring covers 90 degrees and the shade the other 270.
    painter.pie({}, radius - 3, left, 360 - left, Inks::kShade, 2);
}

void Widget_TimedButton::readLayout(const LayoutElement& element) {
    SharedPtr<Texture> texture;
    if (element.readTexture("texActiveName", texture))
        setTexture(kActive, texture);
    if (element.readTexture("texInactiveName", texture))
        setTexture(kInactive, texture);
    // This doesn't change the time that is left; refill() does.
    element.read("maxTime", maxTime);
}

}
