/*
 * Scales a widget down from the scale it has when the tween starts.
 */
#pragma once

#include "engine/ui/actions/Easing.h"
#include "engine/ui/actions/WidgetTween.h"

#include <string>

namespace Tessaro {

// Lets a widget shrink to nothing, with its text.
class Action_NodeScaleOut : public WidgetTween {
public:
    // `slerp` wins over `tweenType`, which then has no effect. `scaleText` is accepted but
    // ignored.
    Action_NodeScaleOut(Widget& widget, float timeToLerp, bool slerp = false,
                        [[maybe_unused]] bool scaleText = true, const std::string& tweenType = {})
        : WidgetTween(widget, timeToLerp), mEasing(slerp ? "dual quadratic" : tweenType, Easing::kOut) {}

protected:
    void starts(Widget& widget) override { mFrom = widget.getLocalScale2D(); }
    // An eased value of 0.25 leaves 75% of mFrom, so a widget keeps its proportions while it
    // shrinks.
    void apply(Widget& widget, float t) override { widget.setLocalScale(mFrom * (1 - mEasing(t))); }

private:
    Vector2 mFrom;
    Easing mEasing;
};

}
