/*
 * Two tweens that tie a widget's opacity to its visibility: fading in shows the widget before the
 * first step, and fading out hides it only in the last.
 */
#pragma once

#include "engine/ui/actions/WidgetTween.h"

namespace Tessaro {

class Action_WidgetFadeIn : public WidgetTween {
public:
    using WidgetTween::WidgetTween;

protected:
    void starts(Widget& widget) override { widget.setVisible(true); }
    void apply(Widget& widget, float t) override { widget.setOpacity(t); }
};

// Starts at the current opacity, and hides the widget at the end.
class Action_WidgetFadeOut : public WidgetTween {
public:
    using WidgetTween::WidgetTween;

protected:
    void starts(Widget& widget) override { mFrom = widget.getOpacity(); }
    void apply(Widget& widget, float t) override {
        // From an opacity of 0.8, t = 0.25 gives 0.6.
        widget.setOpacity(mFrom * (1 - t));
        if (t >= 1)
            widget.setVisible(false);
    }

private:
    float mFrom = 1;
};

}
