#pragma once

#include "engine/core/Trigonometry.h"
#include "engine/ui/actions/WidgetTween.h"

namespace Tessaro {

// Shakes a widget from side to side, by `range` pixels at first and then less and less. Its position doesn't
// change.
class Action_WidgetRumble : public WidgetTween {
public:
    Action_WidgetRumble(Widget& widget, float duration, float range, float numOscillations)
        : WidgetTween(widget, duration), mRange(range), mOscillations(numOscillations) {}

protected:
    void apply(Widget& widget, float t) override {
        widget.setDrawOffset({mRange * (1 - t) * sine(2 * kPi * mOscillations * t), 0});
    }

private:
    float mRange;
    float mOscillations;
};

}
