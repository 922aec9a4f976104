/*
 * Lets one finger grab, drag and release a widget, and measures its way along the widget's turned
 * axis.
 */
#include "engine/ui/HeldWidget.h"

#include <cmath>

namespace Tessaro {

bool HeldWidget::acceptNewFingerDown(const FingerInfo& finger) {
    if (!isEnabled() || isHeld() || !reaches(finger.position))
        return false;
    grabbed(finger);
    return true;
}

bool HeldWidget::releaseFingerMoved(const FingerInfo& finger) {
    dragged(finger);
    return false;
}

bool HeldWidget::releaseFingerLeft(const FingerInfo& finger) {
    // The last movement still counts, so drag before letting go.
    dragged(finger);
    letGo();
    return true;
}

float HeldWidget::_along(Vector2 way) const {
    const float angle = getOrientedWorldAngle();
    // At angle 0 the axis is (0, 1), which leaves just y.
    return dot(way, {-std::sin(angle), std::cos(angle)});
}

}
