/*
 * Moves the hand widget to a button or balloon and back again in a steady rhythm. Each update
 * looks for the target anew, so the hand follows it on the screen. The time runs only while there
 * is a target and the attempt is undecided, otherwise it returns to 0, which hides the hand.
 */
#include "game/play/TappingHand.h"

#include "engine/core/Trigonometry.h"
#include "game/objects/FluidBalloon.h"
#include "game/play/HeadsUpDisplay.h"
#include "game/play/Stage.h"
#include "game/world/LevelObjects.h"

#include <algorithm>
#include <utility>

namespace Fluvo {

std::optional<Vector2> TappingHand::_findBalloon() const {
    constexpr float kNear = 8;   // units
    const Tessaro::PropertyList& level = mStage.world->getProperties();
    std::optional<Vector2> place;
    if (level.keyExists("TapAt") && mStage.attempt.level().type == kNormalLevel)
        mStage.world->objects().forEach<FluidBalloon>([&](const FluidBalloon& balloon) {
            // If several balloons are near, the last one visited counts.
            if (distance(balloon.getWorldPosition2D(), level.getVector2("TapAt")) < kNear)
                place = mStage.camera.camera().worldToScreen(balloon.getWorldPosition2D());
        });
    return place;
}

void TappingHand::update(float dt, const Tessaro::Widget* button) {
    constexpr float kPatience = 3;   // seconds before the hand appears at a balloon
    constexpr float kFade = 0.4f, kCycle = 1.4f;
    Tessaro::Widget* hand = mStage.widgets.getWidget(HeadsUpDisplay::kHand);
    const std::optional<Vector2> place = button ? button->getWorldPosition2D() : _findBalloon();
    mTime = place && !mStage.attempt.isDecided() ? mTime + dt : 0;
    const float shown = button ? mTime : mTime - kPatience;
    const bool wasShown = std::exchange(mIsShown, shown > 0);
    // The frame in which the hand disappears still passes, to hide the widget. After that it is
    // left alone.
    if (!hand || !(mIsShown || wasShown))   // other lessons use the same hand
        return;
    hand->setVisible(mIsShown);
    hand->setLocalScale(Vector2(mIsShown && button ? -1 : 1, 1));   // buttons are at the right edge
    if (!mIsShown)
        return;
    hand->setOpacity(std::min(shown / kFade, 1.0f));
    // The distance swings between 0.75 and 0.35 of the hand's size: it starts at 0.75 and is
    // closest after 0.7 s.
    const float away = 0.35f + 0.2f * (1 + Tessaro::cosine(shown / kCycle * 2 * Tessaro::kPi));
    hand->setLocalPosition(*place + hand->getScaledSize() * away);
}

}
