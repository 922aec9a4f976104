/*
 * Slides a turning wheel in from the right and out again when start() hasn't been called for a
 * while. start() resets the timer, update() turns it into the share that has slid in, and draw()
 * places the wheel by that share.
 */
#include "game/flow/overlay/BusySign.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/TextureManager.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr float kPatience = 2;    // seconds from the last start() until the sign leaves
constexpr float kMoves = 0.25f;   // seconds to slide in
constexpr float kSize = 0.05f;    // fraction of the screen's width
constexpr float kGap = 5;         // pixels

}

void BusySign::start() {
    mIsBusy = true;
    mSeconds = 0;
    if (!mWheel)
        mWheel = TextureManager::getManager()->getTexture("/Fluvo/Textures/BUSY_INDICATOR.webp");
}

void BusySign::update(float dt) {
    if (!mIsBusy && mShare <= 0)
        return;
    mSeconds += dt;
    mIsBusy = mIsBusy && mSeconds < kPatience;
    // The share moves from its present value, so a start() while the sign is leaving turns it
    // round without a jump.
    mShare = std::clamp(mShare + (mIsBusy ? dt : -dt) / kMoves, 0.f, 1.f);
    mAngle = std::remainder(mAngle + 2 * kPi * dt, 2 * kPi);
}

void BusySign::draw(SpriteBatch& batch) {
    if (!isSeen() || !mWheel)
        return;
    const Vector2 screen = screenMetrics().size;
    const float size = kSize * screen.x;
    // On a screen 1000 wide the wheel measures 50. Its centre is at 820 when it is fully in and at
    // 920 when mShare is 0.5.
    const Vector2 place = {0.85f * screen.x - kGap - size / 2 + (1 - mShare) * 4 * size, kGap + size / 2};
    batch.start();
    batch.drawQuad(mWheel, {.centre = place, .size = {size, size}, .angle = mAngle});
    batch.flush();
}

}
