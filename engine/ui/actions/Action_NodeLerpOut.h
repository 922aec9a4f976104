/*
 * Offsets a widget from the position it has when the tween starts.
 */
#pragma once

#include "engine/core/Trigonometry.h"
#include "engine/ui/actions/Easing.h"
#include "engine/ui/actions/WidgetTween.h"

#include <string>

namespace Tessaro {

// Moves a widget away by `offset`. Half way, it is raised by `arcHeight`.
class Action_NodeLerpOut : public WidgetTween {
public:
    Action_NodeLerpOut(Widget& widget, Vector2 offset, float timeToLerp, const std::string& tweenType = {},
                       float arcHeight = 0)
        : WidgetTween(widget, timeToLerp), mOffset(offset), mEasing(tweenType, Easing::kOut),
          mArcHeight(arcHeight) {}

protected:
    // Read at the start, not in the constructor, so earlier moves count.
    void starts(Widget& widget) override { mFrom = widget.getLocalPosition2D(); }
    void apply(Widget& widget, float t) override {
        // The sine is 0 at both ends, so the arc changes neither start nor goal. With an arcHeight
        // of 40, the widget is raised by about 28 at t=0.25 and by 40 at t=0.5.
        widget.setLocalPosition(mFrom + mOffset * mEasing(t) - Vector2(0, mArcHeight * sine(kPi * t)));
    }

private:
    Vector2 mOffset;
    Vector2 mFrom;
    Easing mEasing;
    float mArcHeight;
};

}
