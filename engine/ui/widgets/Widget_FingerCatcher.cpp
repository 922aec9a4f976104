/*
 * Collects finger events between frames and turns them into one report per frame. The event
 * methods only change mFingers; update() sorts those fingers into mDown and mReleased, then
 * forgets the ones whose release it has just listed. The two lists are therefore valid until the
 * next update() or clearFingerState().
 */
#include "engine/ui/widgets/Widget_FingerCatcher.h"

#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetType.h"

#include <algorithm>

namespace Tessaro {

Widget_FingerCatcher::Widget_FingerCatcher(int id, Vector2 position, Vector2 size)
    : Widget_FingerCatcher(id, WT_FINGER_CATCHER, position, size) {}

Widget_FingerCatcher::Widget_FingerCatcher(int id, WidgetType type, Vector2 position, Vector2 size)
    : Widget(id, type, position, size) {}

std::unique_ptr<Widget> Widget_FingerCatcher::clone(int id) const { return cloneOf(*this, id); }

bool Widget_FingerCatcher::acceptNewFingerDown(const FingerInfo& finger) {
    if (!isEnabled())
        return false;
    // Keeps the order by id. If a lifted finger with the same id still waits for its report, the
    // new one goes behind it.
    const auto place = std::find_if(mFingers.begin(), mFingers.end(),
                                    [&](const Finger& other) { return other.id > finger.id; });
    Finger arriving;
    arriving.id = finger.id;
    arriving.position = arriving.previous = arriving.start = finger.position;
    mFingers.insert(place, arriving);
    return true;
}

bool Widget_FingerCatcher::acceptNewFingerEntered(const FingerInfo& finger) {
    return acceptsEntered && acceptNewFingerDown(finger);
}

bool Widget_FingerCatcher::releaseFingerMoved(const FingerInfo& finger) {
    for (Finger& known : mFingers)
        if (known.id == finger.id && !known.lifted)
            known.position = finger.position;
    return false;
}

void Widget_FingerCatcher::releaseFingerUp(const FingerInfo& finger) {
    // The last position has to be stored first, since a lifted finger no longer moves.
    releaseFingerMoved(finger);
    for (Finger& known : mFingers)
        known.lifted |= known.id == finger.id;
}

void Widget_FingerCatcher::clearFingerState() {
    mFingers.clear();
    mDown.clear();
    mReleased.clear();
}

bool Widget_FingerCatcher::update(WidgetUpdateRecord& record, float dt) {
    mDown.clear();
    mReleased.clear();
    bool arrived = false;
    bool moved = false;
    // A finger that was lifted before its first report still goes to mDown here, and to mReleased
    // in the next frame.
    for (Finger& finger : mFingers) {
        finger.moved = finger.position != finger.previous;
        moved |= finger.moved;
        arrived |= !finger.reported;
        (finger.lifted && finger.reported ? mReleased : mDown).push_back(finger);
    }
    // Must come before `reported` is set below, or a very short tap would be erased without
    // reaching mReleased.
    std::erase_if(mFingers, [](const Finger& finger) { return finger.lifted && finger.reported; });
    for (Finger& finger : mFingers) {
        finger.reported = true;
        finger.previous = finger.position;
        // The time is added after the lists are filled, so a new finger is listed with 0 seconds.
        finger.seconds += dt;
    }
    record.number = int(mDown.size());
    // A release outranks an arrival, and an arrival outranks movement. If several fingers are
    // lifted at once, the one with the lowest id decides the gesture. Resting fingers give kNone
    // but are still reported.
    record.gesture = !mReleased.empty()          ? gestureOfRelease(mReleased.front())
                     : arrived                   ? kDown
                     : moved && mDown.size() > 1 ? kTwoFingers
                     : moved                     ? kMoved
                                                 : kNone;
    return !mDown.empty() || !mReleased.empty();
}

void Widget_FingerCatcher::readProperties(const PropertyList& properties) {
    Widget::readProperties(properties);
    acceptsEntered = properties.getBool("AcceptsEntered", acceptsEntered);
}

void Widget_FingerCatcher::readLayout(const LayoutElement& element) {
    element.read("AcceptsEntered", acceptsEntered);
}

}
