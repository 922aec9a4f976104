#include "game/play/DiggingHand.h"

#include "engine/core/Trigonometry.h"
#include "game/play/HeadsUpDisplay.h"
#include "game/play/Stage.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr int kShine = 290, kHand = HeadsUpDisplay::kHand, kFrom = 292, kTo = 293;   // widgets
constexpr float kPatience = 4;   // seconds before the hand appears; players who dig at once don't need it
constexpr float kRest = 0.9f;    // seconds before the hand moves
constexpr float kStroke = 2;
constexpr float kFade = 0.4f;
constexpr float kPause = 0.45f;   // seconds before the hand appears again
constexpr float kCycle = kRest + kStroke + kFade + kPause;

bool isFirst(const LevelDescription& level) {
    return level.location == "location1" && (level.order == 1 || level.id.empty()) &&
           level.character == kGubbo && level.type == kNormalLevel && !level.isExpert() &&
           !level.isMystery() && !level.isGift();
}

}

void DiggingHand::levelStarted() {
    mIsWanted = isFirst(mStage.attempt.level());
    mTime = 0;
    mStage.setVisible({kShine, kHand}, mIsWanted);
    _fade(0);
}

void DiggingHand::stop() {
    mIsWanted = false;
    mStage.setVisible({kShine, kHand}, false);
}

void DiggingHand::_fade(float strength) const {
    for (int id : {kShine, kHand})
        if (Tessaro::Widget* widget = mStage.widgets.getWidget(id))
            widget->setOpacity(std::clamp(strength, 0.0f, 1.0f));
}

void DiggingHand::update(float dt) {
    Tessaro::Widget* hand = mStage.widgets.getWidget(kHand);
    const Tessaro::Widget* from = mStage.widgets.getWidget(kFrom);
    const Tessaro::Widget* to = mStage.widgets.getWidget(kTo);
    if (!mIsWanted || mStage.attempt.getSeconds() <= kPatience || !hand || !from || !to)
        return;
    mTime += dt;
    if (mTime > kCycle)
        mTime -= kCycle;
    const float way = std::clamp((mTime - kRest) / kStroke, 0.0f, 1.0f);
    hand->setLocalPosition(Tessaro::lerp(from->getLocalPosition2D(), to->getLocalPosition2D(),
                                         0.5f - 0.5f * Tessaro::cosine(Tessaro::kPi * way)));
    const float left = kRest + kStroke + kFade - mTime;
    _fade(std::min(mTime, left) / kFade);
}

}
