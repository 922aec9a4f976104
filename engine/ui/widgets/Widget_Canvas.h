#pragma once

#include "engine/ui/WidgetType.h"
#include "engine/ui/widgets/Widget_FingerCatcher.h"

namespace Tessaro {

// A finger catcher that distinguishes a tap (kReleased) from other fingers that are lifted (kLetGo).
class Widget_Canvas : public Widget_FingerCatcher {
public:
    Widget_Canvas(int id, Vector2 position, Vector2 size)
        : Widget_FingerCatcher(id, WT_CANVAS, position, size) {}
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    void readLayout(const LayoutElement& element) override;

    float tapDuration = 0.25f;   // seconds
    float tapDistance = 10;      // pixels

protected:
    Gesture gestureOfRelease(const Touch& touch) const override;
};

}
