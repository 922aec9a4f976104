#pragma once

#include "engine/ui/Widget.h"
#include "engine/ui/WidgetType.h"

namespace Tessaro {

// A grid of colours: hues from left to right, bright above and dark below, greys in the last column. A tap
// chooses a colour, and its index is reported as `number`. The index counts row by row.
class Widget_ColorPicker : public Widget {
public:
    enum Slot { kBackground = 0, kSwatch = 1, kMark = 2 };   // all can be missing

    Widget_ColorPicker(int id, Vector2 position, Vector2 size)
        : Widget(id, WT_COLOR_PICKER, position, size) {}
    std::unique_ptr<Widget> clone(int id) const override;

    Color getColor() const { return colorAt(mSelected); }
    Color colorAt(int index) const;
    void setSelectedIndex(int index) { mSelected = index; }

    bool update(WidgetUpdateRecord& record, float dt) override;
    AABB getTouchBounds() const override { return ownTouchBounds(); }
    bool acceptNewFingerDown(const FingerInfo& finger) override;
    bool releaseFingerMoved(const FingerInfo&) override { return false; }
    bool releaseFingerStayed(const FingerInfo&) override { return false; }
    void releaseFingerUp(const FingerInfo& finger) override;
    void readLayout(const LayoutElement& element) override;

    int columns = 8;
    int rows = 4;
    float edgePadding = 0;   // pixels around the grid
    float edgeAmount = 4;    // pixels between the colours
    bool fireOnUp = false;   // true: chooses the colour where the finger is lifted; false: where it goes down

protected:
    void paint(const WidgetPainter& painter) const override;

private:
    Vector2 _cell() const {
        return (getScaledSize() - Vector2(2, 2) * edgePadding) / Vector2(float(columns), float(rows));
    }
    void _select(Vector2 point);

    int mSelected = 0;
    bool mChanged = false;
};

}
