/*
 * Tells a tap from other releases by how long the finger was down and how far it ended from its
 * start.
 */
#include "engine/ui/widgets/Widget_Canvas.h"

#include "engine/ui/LayoutElement.h"

namespace Tessaro {

// Both limits are inclusive. With the defaults, 0.2 seconds and 12 pixels give kLetGo.
Widget_FingerCatcher::Gesture Widget_Canvas::gestureOfRelease(const Touch& touch) const {
    return touch.seconds <= tapDuration && distance(touch.start, touch.position) <= tapDistance ? kReleased
                                                                                                : kLetGo;
}

void Widget_Canvas::readLayout(const LayoutElement& element) {
    Widget_FingerCatcher::readLayout(element);
    element.read("tapDuration", tapDuration);
    element.read("tapDistance", tapDistance);
}

}
