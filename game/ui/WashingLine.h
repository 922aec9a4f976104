#pragma once

#include "engine/ui/Widget.h"
#include "game/ui/RopeStrip.h"

#include <optional>

namespace Fluvo {

// The rope across the screen on which a towel hangs. It swings when the towel moves.
class WashingLine : public Tessaro::Widget {
public:
    explicit WashingLine(int id);
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    void hangAt(float y);   // where the towel's upper edge is
    bool update(Tessaro::WidgetUpdateRecord& record, float dt) override;

protected:
    void paint(const Tessaro::WidgetPainter& painter) const override;

private:
    float mHeight = 0;
    bool mIsMoving = false;
    float mDue = 0;                           // seconds that it has yet to move
    mutable std::optional<RopeStrip> mRope;   // from its first place on; drawing fills its vertices
};

}
