/*
 * Sets a widget's opacity from a curve, read at the elapsed share of the duration.
 */
#pragma once

#include "engine/scene/Curve.h"
#include "engine/ui/actions/WidgetTween.h"

#include <utility>

namespace Tessaro {

class Action_WidgetFadeByCurve : public WidgetTween {
public:
    Action_WidgetFadeByCurve(Widget& widget, SharedPtr<Curve> curve, float duration)
        : WidgetTween(widget, duration), mCurve(std::move(curve)) {}

protected:
    void apply(Widget& widget, float t) override {
        /* Without a curve, the opacity stays but the action still takes its time. */
        if (mCurve)
            widget.setOpacity(mCurve->evaluate(t));
    }

private:
    SharedPtr<Curve> mCurve;
};

}
