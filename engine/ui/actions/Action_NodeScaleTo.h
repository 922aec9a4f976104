/*
 * Blends a widget from its scale at the start to `targetScale`, either evenly or with a soft start
 * and end.
 */
#pragma once

#include "engine/core/Trigonometry.h"
#include "engine/ui/actions/WidgetTween.h"

namespace Tessaro {

class Action_NodeScaleTo : public WidgetTween {
public:
    Action_NodeScaleTo(Widget& widget, Vector2 targetScale, float timeToLerp, bool eased = false)
        : WidgetTween(widget, timeToLerp), mTo(targetScale), mEased(eased) {}

protected:
    void starts(Widget& widget) override { mFrom = widget.getLocalScale2D(); }
    void apply(Widget& widget, float t) override {
        // The cosine curve is slow at both ends: t=0.25 gives about 0.15, t=0.5 gives 0.5 and
        // t=0.75 about 0.85.
        widget.setLocalScale(lerp(mFrom, mTo, mEased ? 0.5f - 0.5f * cosine(kPi * t) : t));
    }

private:
    Vector2 mFrom;
    Vector2 mTo;
    bool mEased;
};

// After a restart, it only takes the rest of its time.
class Action_NodeScaleToKeepElapsed : public Action_NodeScaleTo {
public:
    using Action_NodeScaleTo::Action_NodeScaleTo;

protected:
    // Calls starts() directly instead of the inherited start(), so only mFrom is taken anew.
    void start(float) override {
        if (mWidget)
            starts(*mWidget.get());
    }
};

}
