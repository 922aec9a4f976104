#pragma once

#include "engine/ui/actions/Easing.h"
#include "engine/ui/actions/WidgetTween.h"

#include <string>

namespace Tessaro {

// Lets a widget grow from `from` to its current scale, or to 1 with `ignoreExistingScale`. Until the action
// starts, the widget has the scale `from` and is hidden, unless `disableSetVisible` is true. Its text always
// grows with it; `scaleText` is ignored.
class Action_NodeScaleIn : public WidgetTween {
public:
    Action_NodeScaleIn(Widget& widget, float timeToLerp, bool slerp = false, bool ignoreExistingScale = false,
                       bool disableSetVisible = false, [[maybe_unused]] bool scaleText = true,
                       const std::string& tweenType = {}, Vector2 from = {})
        : WidgetTween(widget, timeToLerp), mFrom(from), mIgnoreExisting(ignoreExistingScale),
          mSetsVisible(!disableSetVisible), mEasing(slerp ? "dual quadratic" : tweenType, Easing::kIn) {}

protected:
    void begin(float) override {
        if (!mWidget)
            return;
        const Vector2 existing = mWidget->getLocalScale2D();
        if (!mIgnoreExisting && existing != Vector2())   // a widget that was scaled out grows to 1
            mTo = existing;
        mWidget->setLocalScale(mFrom);
        if (mSetsVisible)
            mWidget->setVisible(false);
    }
    void starts(Widget& widget) override {
        if (mSetsVisible)
            widget.setVisible(true);
    }
    void apply(Widget& widget, float t) override { widget.setLocalScale(lerp(mFrom, mTo, mEasing(t))); }

private:
    Vector2 mFrom;
    Vector2 mTo = {1, 1};
    bool mIgnoreExisting;
    bool mSetsVisible;
    Easing mEasing;
};

}
