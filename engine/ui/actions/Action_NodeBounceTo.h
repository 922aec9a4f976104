#pragma once

#include "engine/ui/actions/WidgetTween.h"

#include <algorithm>

namespace Tessaro {

// Drops a widget to `targetPosition`, where it bounces three times.
class Action_NodeBounceTo : public WidgetTween {
public:
    Action_NodeBounceTo(Widget& widget, Vector2 targetPosition, float timeToLerp)
        : WidgetTween(widget, timeToLerp), mTo(targetPosition) {}

protected:
    void starts(Widget& widget) override { mFrom = widget.getLocalPosition2D(); }
    void apply(Widget& widget, float t) override {
        // The fall and each bounce are parabolas. The lowest one counts.
        const auto arc = [t](float middle, float top) {
            const float away = 2.75f * t - middle;
            return away * away + top;
        };
        const float way =
            std::min({arc(0, 0), arc(1.5f, 0.75f), arc(2.25f, 0.9375f), arc(2.625f, 0.984375f)});
        widget.setLocalPosition(lerp(mFrom, mTo, way));
    }

private:
    Vector2 mFrom;
    Vector2 mTo;
};

}
