#pragma once

#include "engine/actions/IAction.h"
#include "engine/ui/Widget.h"

namespace Tessaro {

// An action that changes one widget over time. It also finishes when the widget is gone.
class WidgetTween : public IAction {
public:
    WidgetTween(Widget& widget, float seconds) : mWidget(&widget), mDuration(seconds) {}

protected:
    virtual void starts(Widget&) {}
    virtual void apply(Widget& widget, float t) = 0;   // `t` rises from 0 to 1

    void start(float) override {
        mElapsed = 0;
        if (mWidget)
            starts(*mWidget.get());
    }
    bool step(float dt) override {
        mElapsed += dt;
        const bool finished = mElapsed >= mDuration;
        if (mWidget)
            apply(*mWidget.get(), finished ? 1 : mElapsed / mDuration);
        return finished || !mWidget;
    }

    LivePtr<Widget> mWidget;

private:
    float mDuration;
    float mElapsed = 0;
};

}
