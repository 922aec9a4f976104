#pragma once

#include "engine/ui/HeldWidget.h"
#include "engine/ui/Scroller.h"
#include "engine/ui/WidgetType.h"

namespace Tessaro {

// A dial that a finger turns, and that spins on when it is released. While it is held, it reports its angle
// (`value`, degrees) and its speed (`detail`) in every frame.
class Widget_Spinner : public HeldWidget {
public:
    Widget_Spinner(int id, Vector2 position, Vector2 size) : HeldWidget(id, WT_SPINNER, position, size) {
        mTurn.glide = 0.95f;
    }
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    float getAngle() const { return mTurn.position; }
    void setAngle(float degrees) { mTurn.position = degrees; }

    bool update(WidgetUpdateRecord& record, float dt) override;
    bool acceptNewFingerEntered(const FingerInfo& finger) override { return acceptNewFingerDown(finger); }
    void readLayout(const LayoutElement& element) override;

protected:
    void paint(const WidgetPainter& painter) const override;
    bool reaches(Vector2 point) const override;
    void grabbed(const FingerInfo&) override { mTurn.stop(); }
    void dragged(const FingerInfo& finger) override;

private:
    Scroller mTurn;   // in degrees; full turns add up
};

}
