#pragma once

#include "engine/core/Trigonometry.h"
#include "engine/ui/actions/Easing.h"
#include "engine/ui/actions/WidgetTween.h"

#include <string>

namespace Tessaro {

// Moves a widget to its place in the layout, or to its current place with `ignoreAuthoredPosition`. The
// movement starts at `offset` from that place. Unless `disableSetInitialPosition` is true, the widget
// is put at that starting point as soon as the action's container begins. Half way, it is raised by
// `arcHeight`.
class Action_NodeLerpIn : public WidgetTween {
public:
    Action_NodeLerpIn(Widget& widget, Vector2 offset, float timeToLerp, bool ignoreAuthoredPosition = false,
                      bool disableSetInitialPosition = false, const std::string& tweenType = {},
                      float arcHeight = 0)
        : WidgetTween(widget, timeToLerp), mOffset(offset), mIgnoreAuthored(ignoreAuthoredPosition),
          mStaysAtFirst(disableSetInitialPosition), mEasing(tweenType, Easing::kIn), mArcHeight(arcHeight) {}

protected:
    void begin(float) override {
        if (!mWidget)
            return;
        mTo = mIgnoreAuthored ? mWidget->getLocalPosition2D() : mWidget->getAuthoredPosition();
        if (!mStaysAtFirst)
            mWidget->setLocalPosition(mTo + mOffset);
    }
    void apply(Widget& widget, float t) override {
        widget.setLocalPosition(mTo + mOffset * (1 - mEasing(t)) - Vector2(0, mArcHeight * sine(kPi * t)));
    }

private:
    Vector2 mOffset;
    Vector2 mTo;
    bool mIgnoreAuthored;
    bool mStaysAtFirst;
    Easing mEasing;
    float mArcHeight;
};

}
