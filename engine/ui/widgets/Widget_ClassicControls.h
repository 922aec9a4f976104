#pragma once

#include "engine/ui/HeldWidget.h"
#include "engine/ui/WidgetType.h"

namespace Tessaro {

// A joystick for the thumb. In every frame in which it is held, and once when it is released, it reports how
// far it leans to the right (`value`) and down (`detail`), from -1 to 1.
class Widget_ClassicControls : public HeldWidget {
public:
    enum Slot { kPlate = 0, kStick = 1 };

    Widget_ClassicControls(int id, Vector2 position, Vector2 size)
        : HeldWidget(id, WT_CLASSIC_CONTROLS, position, size) {}
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    bool update(WidgetUpdateRecord& record, float dt) override;
    // The thumb may slide off the plate.
    bool releaseFingerLeft(const FingerInfo& finger) override { return releaseFingerMoved(finger); }
    void readLayout(const LayoutElement& element) override;

protected:
    void paint(const WidgetPainter& painter) const override;
    void grabbed(const FingerInfo& finger) override { dragged(finger); }
    void dragged(const FingerInfo& finger) override;
    void letGo() override;

private:
    Vector2 mLean;
    bool mChanged = false;
};

}
