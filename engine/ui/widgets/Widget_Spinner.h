#pragma once

#include "engine/ui/HeldWidget.h"

namespace Tessaro {

// A dial that follows the finger round its centre and spins on when it is let go. While it is held it reports
// its angle (`value`, degrees) and its speed (`detail`) in every frame.
class Widget_Spinner : public HeldWidget {
public:
    Widget_Spinner(int id, Vector2 position, Vector2 size) : HeldWidget(id, WT_SPINNER, position, size) {}
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    float getAngle() const { return mAngle; }
    void setAngle(float degrees) { mAngle = degrees; }

    bool update(WidgetUpdateRecord& record, float dt) override;
    bool acceptNewFingerEntered(const FingerInfo& finger) override { return acceptNewFingerDown(finger); }
    void readLayout(const LayoutElement& element) override;

protected:
    void paint(const WidgetPainter& painter) const override;
    bool reaches(Vector2 point) const override;
    void grabbed(const FingerInfo&) override { mStep = 0; }
    void dragged(const FingerInfo& finger) override;

private:
    float mAngle = 0;   // all turns together
    float mSpeed = 0;   // degrees per second
    float mStep = 0;
};

}
