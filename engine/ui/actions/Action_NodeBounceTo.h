#pragma once

#include "engine/scene/Tween.h"
#include "engine/ui/actions/WidgetTween.h"

namespace Tessaro {

// Moves a widget to `targetPosition` at an even speed. It doesn't bounce, because "bounce" is linear with
// direction 1.
class Action_NodeBounceTo : public WidgetTween {
public:
    Action_NodeBounceTo(Widget& widget, Vector2 targetPosition, float timeToLerp)
        : WidgetTween(widget, timeToLerp), mTo(targetPosition) {}

protected:
    void starts(Widget& widget) override { mFrom = widget.getLocalPosition2D(); }
    void apply(Widget& widget, float t) override {
        widget.setLocalPosition(lerp(mFrom, mTo, Tween::getEaseFunction("bounce", 1)(t, 0, 1, 1)));
    }

private:
    Vector2 mFrom;
    Vector2 mTo;
};

}
