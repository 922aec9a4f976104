/*
 * Scrolls one child widget inside a window by keeping an offset for each axis in a Scroller.
 * setContentWidget() derives the ends of both axes from the two sizes, and drags, the wheel and
 * the timed movements then work on the scrollers. update() advances them, and _place() copies
 * their positions to the content. A scroll scale of 0 switches an axis off, and the content keeps
 * its own position there.
 */
#include "engine/ui/widgets/Widget_ScrollableGroup.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/ui/WidgetType.h"

#include <algorithm>

namespace Tessaro {

Widget_ScrollableGroup::Widget_ScrollableGroup(int id, Vector2 position, Vector2 size)
    : HeldWidget(id, WT_SCROLLABLE_GROUP, position, size),
      dragThreshold(screenMetrics().size.x * 0.026041668f) {
    for (Scroller* axis : {&mX, &mY})
        axis->setEnds(0, 0);
    setOverscroll(200);
}

std::unique_ptr<Widget> Widget_ScrollableGroup::clone(int id) const {
    auto copy = cloneOf(*this, id);
    // The copy must not move the content of the original.
    static_cast<Widget_ScrollableGroup&>(*copy).mContent = {};
    return copy;
}

void Widget_ScrollableGroup::setContentWidget(Widget* content) {
    mContent = content;
    Vector2 hidden;
    if (content) {
        if (content->getParent() != this) {
            // Read before addChild(), so that the content stays where it was on the screen. On an
            // axis that scrolls, the next _place() replaces this with the scroller's position.
            const Vector2 place = content->getWorldPosition2D() - getWorldPosition2D();
            addChild(content);
            content->setLocalPosition(place);
        }
        // Half of what doesn't fit, as offsets are measured between the middles: content 1000 wide
        // in a window of 400 can move from -300 to 300. Content that fits gives a negative value,
        // and both ends become 0. Call this again when a size changes.
        hidden = (content->getScaledSize() - getScaledSize()) * 0.5f;
    }
    mX.setEnds(std::min(-hidden.x, 0.f), std::max(hidden.x, 0.f));
    mY.setEnds(std::min(-hidden.y, 0.f), std::max(hidden.y, 0.f));
}

Vector2 Widget_ScrollableGroup::_offsetAt(Vector2 position) const {
    // The content moves against the window: with an end of 300, position 0.5 gives -150. Positions
    // beyond -1 and 1 are clamped to the ends.
    const Vector2 offset = -position * Vector2(mX.upper, mY.upper);
    return Vector2(std::clamp(offset.x, mX.lower, mX.upper), std::clamp(offset.y, mY.lower, mY.upper)) *
           mScrollScale;
}

void Widget_ScrollableGroup::setScrollPosition(Vector2 position) {
    const Vector2 offset = _offsetAt(position);
    mX.position = offset.x;
    mY.position = offset.y;
    _place();
}

void Widget_ScrollableGroup::startEasedScroll(Vector2 from, Vector2 to, float duration) {
    _play(from, to, {.seconds = duration, .easing = Scroller::kEaseBoth});
}

void Widget_ScrollableGroup::startRepeatingScroll(Vector2 from, Vector2 to, int count, float duration,
                                                  float delay) {
    _play(from, to, {.seconds = duration, .ways = count, .delay = delay});
}

// Both axes get the same time, easing, count and delay, so they move in step. Only the ends
// differ, and they replace whatever `play` held.
void Widget_ScrollableGroup::_play(Vector2 from, Vector2 to, Scroller::Play play) {
    const Vector2 start = _offsetAt(from);
    const Vector2 end = _offsetAt(to);
    play.from = start.x;
    play.to = end.x;
    mX.play(play);
    play.from = start.y;
    play.to = end.y;
    mY.play(play);
}

bool Widget_ScrollableGroup::turnWheel(float notches) {
    constexpr float kNotch = 160;   // pixels
    const bool scrollsY = mScrollScale.y != 0 && mY.lower < mY.upper;
    const bool scrollsX = mScrollScale.x != 0 && mX.lower < mX.upper;
    // The scroller gets the notches only if the content is larger than the window on an axis that
    // scrolls and no finger holds it.
    return isEnabled() && !isHeld() && (scrollsX || scrollsY) &&
           (scrollsY ? mY : mX).turnWheel(notches * kNotch);
}

// A new finger stops the content. The finger isn't accepted yet, because a button there may need it.
bool Widget_ScrollableGroup::acceptNewFingerDown(const FingerInfo&) {
    if (isEnabled() && !isHeld()) {
        mX.stop();
        mY.stop();
    }
    return false;
}

bool Widget_ScrollableGroup::acceptNewFingerEntered(const FingerInfo& finger) {
    // Measured from where the finger first touched, so a short tap with a little movement is left
    // to the buttons.
    return isEnabled() && !isHeld() && distance(finger.position, finger.start) >= dragThreshold;
}

void Widget_ScrollableGroup::dragged(const FingerInfo& finger) {
    // The speed is scaled like the movement, so a released axis glides on as it was dragged, and
    // one with scale 0 stays still.
    const Vector2 step = finger.movement() * mScrollScale;
    const Vector2 speed = finger.velocity * mScrollScale;
    mX.follow(step.x, speed.x);
    mY.follow(step.y, speed.y);
}

bool Widget_ScrollableGroup::update(WidgetUpdateRecord&, float dt) {
    if (!mContent)
        return false;
    // Both scrollers move before _place(), so the content gets one position for the frame.
    mX.update(dt, isHeld());
    mY.update(dt, isHeld());
    _place();
    return false;
}

// Moves the content, except along an axis that doesn't scroll.
void Widget_ScrollableGroup::_place() {
    if (!mContent)
        return;
    const Vector2 place = mContent->getLocalPosition2D();
    mContent->setLocalPosition(
        {mScrollScale.x != 0 ? mX.position : place.x, mScrollScale.y != 0 ? mY.position : place.y});
}

}
