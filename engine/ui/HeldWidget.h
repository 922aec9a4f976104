#pragma once

#include "engine/ui/Widget.h"

namespace Tessaro {

// The base of sliders, wheels, dials and lists, which one finger at a time can drag.
class HeldWidget : public Widget {
public:
    using Widget::Widget;

    AABB getTouchBounds() const override { return ownTouchBounds(); }
    bool acceptNewFingerDown(const FingerInfo& finger) override;
    bool acceptNewFingerEntered(const FingerInfo&) override { return false; }
    bool releaseFingerMoved(const FingerInfo& finger) override;
    bool releaseFingerStayed(const FingerInfo& finger) override { return releaseFingerMoved(finger); }
    bool releaseFingerLeft(const FingerInfo& finger) override;
    void releaseFingerUp(const FingerInfo&) override { letGo(); }
    void notifyFingerLost(const FingerInfo&) override { letGo(); }

protected:
    virtual bool reaches(Vector2) const { return true; }   // false: this point can't be grabbed
    virtual void grabbed(const FingerInfo&) {}
    virtual void dragged(const FingerInfo& finger) = 0;   // in every frame, also while the finger rests
    virtual void letGo() {}                               // the finger was lifted, slid off or was taken away

    // The finger's movement and speed towards the lower edge of the widget, which may be turned.
    float stepAlong(const FingerInfo& finger) const { return _along(finger.movement()); }
    float speedAlong(const FingerInfo& finger) const { return _along(finger.velocity); }

private:
    float _along(Vector2 way) const;
};

}
