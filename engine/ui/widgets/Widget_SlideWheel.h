#pragma once

#include "engine/ui/HeldWidget.h"
#include "engine/ui/Scroller.h"
#include "engine/ui/Sides.h"
#include "engine/ui/WidgetType.h"

namespace Tessaro {

// A drum that a finger rolls up and down, and that rolls on when it is released. While it is held, it reports
// its position (`value`, pixels) and its speed (`detail`) in every frame.
class Widget_SlideWheel : public HeldWidget {
public:
    Widget_SlideWheel(int id, Vector2 position, Vector2 size)
        : HeldWidget(id, WT_SLIDEWHEEL, position, size) {
        mRoll.glide = 0.95f;
    }
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    float getPosition() const { return mRoll.position; }

    bool update(WidgetUpdateRecord& record, float dt) override;
    bool acceptNewFingerEntered(const FingerInfo& finger) override { return acceptNewFingerDown(finger); }
    void readLayout(const LayoutElement& element) override;

    bool warp = true;        // true: the picture is bent around the drum; false: it is flat
    Vector2 uvScale{1, 1};   // the part of the picture that is visible
    Sides padding;           // pixels

protected:
    void paint(const WidgetPainter& painter) const override;
    void grabbed(const FingerInfo&) override { mRoll.stop(); }
    void dragged(const FingerInfo& finger) override { mRoll.follow(stepAlong(finger), speedAlong(finger)); }

private:
    Scroller mRoll;
};

}
