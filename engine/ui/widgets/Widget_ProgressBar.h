#pragma once

#include "engine/ui/Sides.h"
#include "engine/ui/Widget.h"
#include "engine/ui/WidgetType.h"

namespace Tessaro {

// A picture that fills from the left. It reports its `value` once after every change.
class Widget_ProgressBar : public Widget {
public:
    enum Slot { kBackground = 0, kFill = 1, kFillEnd = 2 };    // kFillEnd covers the end of the fill
    enum FillMode { kStretch = 0, kClamp = 1, kRepeat = 2 };   // how the fill picture is drawn

    Widget_ProgressBar(int id, Vector2 position, Vector2 size)
        : Widget(id, WT_PROGRESS_BAR, position, size) {}
    Widget_ProgressBar(int id, Vector2 position, Vector2 size, SharedPtr<Texture> background,
                       SharedPtr<Texture> fill, FillMode fillMode, float margin);
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    void setValue(float value);   // 0 to 1
    float getValue() const { return mValue; }

    bool update(WidgetUpdateRecord& record, float dt) override;
    AABB getTouchBounds() const override { return ownTouchBounds(); }
    void readProperties(const PropertyList& properties) override;
    void readLayout(const LayoutElement& element) override;

    FillMode fillMode = kClamp;
    float repeatStep = 0.1f;   // kRepeat: the value at which the picture is shown once
    // Space around the full bar, as fractions of the size. The bar's centre moves by left - right and top -
    // bottom.
    Sides margins;
    Color color;
    float minValue = 0;   // minValue and maxValue have no effect: the value goes from 0 to 1
    float maxValue = 1;

protected:
    void paint(const WidgetPainter& painter) const override;

private:
    float mValue = 0;
    bool mChanged = false;
};

}
