/*
 * Moves a widget in a straight line and at constant speed from where it is at the start to
 * `targetPosition`.
 */
#pragma once

#include "engine/ui/actions/WidgetTween.h"

namespace Tessaro {

class Action_NodeLerpTo : public WidgetTween {
public:
    Action_NodeLerpTo(Widget& widget, Vector2 targetPosition, float timeToLerp)
        : WidgetTween(widget, timeToLerp), mTo(targetPosition) {}

protected:
    /* Taken at the start, so earlier moves count. */
    void starts(Widget& widget) override { mFrom = widget.getLocalPosition2D(); }
    void apply(Widget& widget, float t) override { widget.setLocalPosition(lerp(mFrom, mTo, t)); }

private:
    Vector2 mFrom;
    Vector2 mTo;
};

}
