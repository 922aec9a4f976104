#pragma once

#include "engine/ui/HeldWidget.h"
#include "engine/ui/WidgetType.h"

namespace Tessaro {

class Widget_ScrollableSet;

// A handle on a track. The player's choice is reported as `value`, in whole steps; setValue() isn't reported.
// It can show the steps, and be the page indicator of a scrollable set.
class Widget_Slider : public HeldWidget {
public:
    // The picture kFill reaches up to the handle.
    enum Slot { kBackground = 0, kHandle = 1, kStep = 2, kLine = 3, kFill = 4 };

    Widget_Slider(int id, Vector2 position, Vector2 size) : HeldWidget(id, WT_SLIDER, position, size) {}
    std::unique_ptr<Widget> clone(int id) const override;

    float getValue() const;   // a multiple of `step`, even if `minimum` isn't one
    void setValue(float value);
    void setLinkedSet(Widget_ScrollableSet* set);

    bool update(WidgetUpdateRecord& record, float dt) override;
    // The finger may leave the slider during a drag.
    bool releaseFingerLeft(const FingerInfo& finger) override { return releaseFingerMoved(finger); }
    void readLayout(const LayoutElement& element) override;

    float minimum = 0;
    float maximum = 1;
    float step = 0.001f;
    float maxChange = 1;   // largest movement in one frame; 1: the whole track
    Vector2 handleSize;
    Vector2 stepSize = {1, 1};
    float handleAngle = 0;      // radians
    int highlightedStep = -1;   // this step pulses; -1: none
    Color highlightColor = {0, 0, 0, 255};

protected:
    void paint(const WidgetPainter& painter) const override;
    void grabbed(const FingerInfo& finger) override;
    void dragged(const FingerInfo& finger) override;

private:
    float _snapped(float value) const;
    float _track() const { return getScaledSize().x - handleSize.x; }
    float _handlePlace() const;   // distance from the middle of the track
    void _paintSteps(const WidgetPainter& painter, Color color) const;

    float mPlace = 0;   // 0 to 1
    Vector2 mGrabOffset;
    bool mChanged = false;
    float mHighlightTime = 0;
    LivePtr<Widget_ScrollableSet> mSet;
};

}
