#pragma once

#include "engine/ui/Widget.h"

namespace Tessaro {

// A round button with a countdown, which a tap starts or stops. It reports every tap (`flag`) and every frame
// of the countdown: the seconds that are left (`value`), their share of the whole time (`detail`), and
// whether it is running (`number`). When the time is up, it disables itself. A new button is disabled and has
// no time.
class Widget_TimedButton : public Widget {
public:
    enum Slot { kActive = 0, kInactive = 1 };

    Widget_TimedButton(int id, Vector2 position, Vector2 size);
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    void refill() { mTimeLeft = maxTime; }
    float getTimeLeft() const { return mTimeLeft; }
    bool isRunning() const { return mRunning; }

    void setEnabled(bool enabled) override;
    bool update(WidgetUpdateRecord& record, float dt) override;
    AABB getTouchBounds() const override { return ownTouchBounds(); }
    bool acceptNewFingerDown(const FingerInfo& finger) override;
    void readLayout(const LayoutElement& element) override;

    float maxTime = 0;   // seconds

protected:
    void paint(const WidgetPainter& painter) const override;

private:
    float _shareLeft() const { return maxTime > 0 ? mTimeLeft / maxTime : 0; }

    float mTimeLeft = 0;
    bool mRunning = false;
    int mFrame = 0;   // 0 to 15; it blinks once in 16 frames
};

}
