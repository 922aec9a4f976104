#include "game/ui/WashingLine.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/WidgetPainter.h"
#include "engine/ui/WidgetType.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr float kBeyond = 10;        // pixels beyond the edges of the screen
constexpr float kSag = 22;           // pixels that the rope sags in the middle, where the towel hangs
constexpr float kTaut = 0.94f;       // length of the rope as a fraction of its span; it stretches to fit
constexpr float kCarried = 0.9f;     // share of the towel's movement that the rope follows without swinging
constexpr float kStep = 1 / 60.0f;   // seconds; constant, so that the rope moves alike at any frame rate

RopeStrip makeRope(float y) {
    const float span = screenMetrics().size.x + 2 * kBeyond;
    RopeStrip rope({.segments = 8,
                    .anchor = {-kBeyond, y},
                    .direction = {1 / kTaut, 0},
                    .width = 12,
                    .length = span * kTaut});
    rope.setWobble(0);   // so that a screen at rest needn't be redrawn
    rope.setTexture(TextureManager::getManager()->getTexture("/Fluvo/Textures/PFD2_UI_rope.webp"));
    return rope;
}

}

WashingLine::WashingLine(int id) : Widget(id, WT_GROUP, screenMetrics().size / 2, screenMetrics().size) {}

void WashingLine::hangAt(float y) {
    if (mRope && y == mHeight)
        return;
    if (mRope)
        mRope->carry({0, kCarried * (y - mHeight)});
    else
        mRope.emplace(makeRope(y - kSag));
    mHeight = y;
    mIsMoving = true;
    mRope->setAnchor({-kBeyond, y - kSag});
    mRope->holdEnd({screenMetrics().size.x + kBeyond, y - kSag});
}

bool WashingLine::update(WidgetUpdateRecord& record, float dt) {
    for (mDue += dt; mDue >= kStep && mRope; mDue -= kStep)
        if (mIsMoving) {
            mRope->update(kStep);
            mIsMoving = !mRope->isStill();
        }
    return Widget::update(record, dt);
}

void WashingLine::paint(const WidgetPainter& painter) const {
    if (mRope)
        mRope->draw(painter.batch, faded({}, painter.opacity), painter.layer);
}

}
