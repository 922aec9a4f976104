/*
 * Two tweens that use their duration as a delay: the widget is shown or hidden only in the last
 * step, where WidgetTween passes exactly 1.
 */
#pragma once

#include "engine/ui/actions/WidgetTween.h"

namespace Tessaro {

class Action_WidgetVisibleByDelay : public WidgetTween {
public:
    using WidgetTween::WidgetTween;

protected:
    void apply(Widget& widget, float t) override {
        if (t >= 1)
            widget.setVisible(true);
    }
};

class Action_WidgetInvisibleByDelay : public WidgetTween {
public:
    using WidgetTween::WidgetTween;

protected:
    void apply(Widget& widget, float t) override {
        if (t >= 1)
            widget.setVisible(false);
    }
};

}
