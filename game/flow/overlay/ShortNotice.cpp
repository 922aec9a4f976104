/*
 * Slides a pill with a text in from above the screen, holds it there and slides it out again.
 * show() sets the time, update() moves mShare and counts the time down, and draw() and isAt() both
 * derive the pill's position from mShare, so a touch hits what is drawn.
 */
#include "game/flow/overlay/ShortNotice.h"

#include "engine/core/Trigonometry.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/flow/overlay/Pill.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr float kMoves = 0.3f;                                       // seconds to slide in
constexpr Vector2 kSize = {0.69f, 0.07f}, kCentre = {0.5f, 0.16f};   // fractions of the screen
constexpr float kEdge = 5;                                           // pixels

}

ShortNotice::ShortNotice() {
    const Vector2 screen = mWidgets.getScreenSize();
    auto words = std::make_unique<Widget_Label>(0, kCentre * screen, kSize * screen);
    words->setFontName("normal");
    words->padding = {0.07f, 0.07f, 0.12f, 0.12f};
    mWords = mWidgets.addWidget(std::move(words));
}

void ShortNotice::show(const Notice& notice) {
    mWords->setText(notice.text);
    mStays = notice.duration < 0;
    // For a notice that stays, this 1 is not counted down: it keeps the time above 0 until hide()
    // clears it.
    mSecondsLeft = mStays ? 1 : notice.duration;
    mShare = 0;
}

bool ShortNotice::update(float dt) {
    const bool isLeaving = mSecondsLeft <= 0;
    // The clamp makes mShare exactly 1 at the end, which the next comparison needs. The duration
    // only starts to run then.
    mShare = std::clamp(mShare + (isLeaving ? -dt : dt) / kMoves, 0.f, 1.f);
    if (mShare == 1 && !mStays)
        mSecondsLeft -= dt;
    mWidgets.update(dt);
    return !isLeaving || mShare > 0;
}

Rect ShortNotice::_place() const {
    const Vector2 screen = mWidgets.getScreenSize();
    const float way = sine(mShare * kPi / 2);
    // With way 0 the centre is at -0.07 of the screen height and the lower edge at -0.035, out of
    // sight.
    return Rect::around(Vector2(kCentre.x, kCentre.y * way - kSize.y * (1 - way)) * screen, kSize * screen);
}

void ShortNotice::draw(SpriteBatch& batch) {
    const Rect place = _place();
    batch.start(BatchMode::InOrder);
    drawPill(batch, {place.corner - Vector2(kEdge, kEdge), place.size + Vector2(kEdge, kEdge) * 2},
             Inks::kBark, 0);
    drawPill(batch, place, Inks::kCream, 1);
    batch.flush();
    mWords->setLocalPosition(place.centre());
    batch.start();
    mWidgets.draw(batch);
    batch.flush();
}

bool ShortNotice::isAt(Vector2 place) const { return mSecondsLeft > 0 && _place().contains(place); }

}
