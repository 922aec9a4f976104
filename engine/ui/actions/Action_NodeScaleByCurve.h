#pragma once

#include "engine/scene/Curve.h"
#include "engine/ui/actions/WidgetTween.h"

#include <utility>

namespace Tessaro {

// Makes a widget wider and flatter by `multiplier` times the difference between the curve and 1. This is
// added to its current scale, so several of these actions can run on one widget.
class Action_NodeScaleByCurve : public WidgetTween {
public:
    Action_NodeScaleByCurve(Widget& widget, SharedPtr<Curve> curve, float multiplier, float duration)
        : WidgetTween(widget, duration), mCurve(std::move(curve)), mMultiplier(multiplier) {}

protected:
    void starts(Widget&) override { mGiven = 0; }
    void apply(Widget& widget, float t) override {
        const float stretch = mCurve ? mMultiplier * (mCurve->evaluate(t) - 1) : 0;
        widget.setLocalScale(widget.getLocalScale2D() + Vector2(1, -1) * (stretch - mGiven));
        mGiven = stretch;
    }

private:
    SharedPtr<Curve> mCurve;
    float mMultiplier;
    float mGiven = 0;
};

// Makes the widget narrower and taller instead.
class Action_NodeScaleByCurveOpposite : public Action_NodeScaleByCurve {
public:
    Action_NodeScaleByCurveOpposite(Widget& widget, SharedPtr<Curve> curve, float multiplier, float duration)
        : Action_NodeScaleByCurve(widget, std::move(curve), -multiplier, duration) {}
};

}
