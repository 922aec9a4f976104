/*
 * Shows beginners how to dig by moving a hand between two marker widgets. playerArrived() decides
 * whether the level needs it, and update() measures the time since fingers last did something.
 * Position and opacity follow from that time alone, so restarting the hand only takes setting
 * mTime to 0.
 */
#include "game/play/DiggingHand.h"

#include "engine/core/Trigonometry.h"
#include "game/play/HeadsUpDisplay.h"
#include "game/play/Stage.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Fluvo {

namespace {

constexpr int kShine = 290, kHand = HeadsUpDisplay::kHand, kFrom = 292, kTo = 293;   // widgets
constexpr float kPatience = 4;   // seconds before the hand appears; players who dig don't need it
constexpr float kRest = 0.9f;    // seconds before the hand moves
constexpr float kStroke = 2;
constexpr float kFade = 0.4f;
constexpr float kPause = 0.45f;   // seconds before the hand appears again
constexpr float kCycle = kRest + kStroke + kFade + kPause;

// A level without an ID passes whatever its order is, if everything else fits.
bool isFirst(const LevelDescription& level) {
    return level.location == "location1" && (level.order == 1 || level.id.empty()) &&
           level.character == kGubbo && level.type == kNormalLevel && !level.isExpert() &&
           !level.isMystery() && !level.isGift();
}

}

void DiggingHand::playerArrived() {
    mIsWanted = isFirst(mStage.attempt.level());
    mTime = 0;
}

void DiggingHand::update(float dt) {
    Tessaro::Widget* hand = mStage.widgets.getWidget(kHand);
    const Tessaro::Widget* from = mStage.widgets.getWidget(kFrom);
    const Tessaro::Widget* to = mStage.widgets.getWidget(kTo);
    if (!mIsWanted || !hand || !from || !to)
        return;
    const LevelFingers& fingers = mStage.world->fingers();
    mIsWanted = !fingers.hasDugChannel();
    // The exchange returns the count of the previous frame, so any change since then restarts the
    // wait.
    const bool isBusy = std::exchange(mWorkCount, fingers.getWorkCount()) != fingers.getWorkCount();
    mTime = isBusy ? 0 : mTime + dt;
    const bool isShown = mIsWanted && mTime > kPatience && !mStage.attempt.isDecided();
    // In the frame in which a channel is found, this still runs and hides the widgets; later
    // frames return above.
    mStage.setVisible({kShine, kHand}, isShown);
    if (!isShown)
        return;
    const float time = std::fmod(mTime - kPatience, kCycle);
    // The cosine eases both ends of the stroke. A cycle lasts 3.75 s; at 1.9 s `way` is (1.9 -
    // 0.9) / 2 = 0.5, and the hand is halfway.
    const float way = std::clamp((time - kRest) / kStroke, 0.0f, 1.0f);
    hand->setLocalPosition(Tessaro::lerp(from->getLocalPosition2D(), to->getLocalPosition2D(),
                                         0.5f - 0.5f * Tessaro::cosine(Tessaro::kPi * way)));
    const float left = kRest + kStroke + kFade - time;
    // Fades in until 0.4 s and out from 2.9 s to 3.3 s. After that `left` is negative, and the
    // clamp keeps the hand hidden for the pause.
    hand->setOpacity(std::clamp(std::min(time, left) / kFade, 0.0f, 1.0f));
}

}
