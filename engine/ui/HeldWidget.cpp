#include "engine/ui/HeldWidget.h"

#include <cmath>

namespace Tessaro {

bool HeldWidget::acceptNewFingerDown(const FingerInfo& finger) {
    if (!isEnabled() || isHeld() || !reaches(finger.position))
        return false;
    mFinger = finger.id;
    grabbed(finger);
    return true;
}

bool HeldWidget::releaseFingerMoved(const FingerInfo& finger) {
    if (finger.id == mFinger)
        dragged(finger);
    return false;
}

bool HeldWidget::releaseFingerLeft(const FingerInfo& finger) {
    releaseFingerMoved(finger);
    notifyFingerLost(finger);
    return true;
}

void HeldWidget::releaseFingerUp(const FingerInfo& finger) { notifyFingerLost(finger); }

void HeldWidget::notifyFingerLost(const FingerInfo& finger) {
    if (finger.id != mFinger)
        return;
    mFinger = kNoFinger;
    letGo();
}

float HeldWidget::stepAlong(const FingerInfo& finger) const {
    const float angle = getOrientedWorldAngle();
    return dot(finger.movement(), {-std::sin(angle), std::cos(angle)});
}

}
