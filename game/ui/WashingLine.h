#pragma once

#include "engine/ui/Widget.h"
#include "game/ui/RopeStrip.h"

#include <optional>

namespace Fluvo {

// The rope across the screen from which a towel hangs. It swings when the towel moves.
class WashingLine : public Tessaro::Widget {
public:
    explicit WashingLine(int id);
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    void hangAt(float y);   // y of the towel's upper edge
    bool update(Tessaro::WidgetUpdateRecord& record, float dt) override;

protected:
    void paint(const Tessaro::WidgetPainter& painter) const override;

private:
    float mHeight = 0;
    bool mIsMoving = false;
    float mDue = 0;                           // seconds that haven't been simulated yet
    mutable std::optional<RopeStrip> mRope;   // created by hangAt(); changed by drawing
};

}
