#include "game/play/TappingHand.h"

#include "engine/core/Trigonometry.h"
#include "game/objects/FluidBalloon.h"
#include "game/play/HeadsUpDisplay.h"
#include "game/play/Stage.h"
#include "game/world/LevelObjects.h"

#include <algorithm>

namespace Fluvo {

void TappingHand::update(float dt) {
    constexpr float kNear = 8;       // units
    constexpr float kPatience = 3;   // seconds before the hand appears
    constexpr float kFade = 0.4f, kCycle = 1.4f;
    const Tessaro::PropertyList& level = mStage.world->getProperties();
    Tessaro::Widget* hand = mStage.widgets.getWidget(HeadsUpDisplay::kHand);
    if (!hand || !level.keyExists("TapAt") || mStage.attempt.level().type != kNormalLevel)
        return;
    const FluidBalloon* balloon = nullptr;
    mStage.world->objects().forEach<FluidBalloon>([&](const FluidBalloon& any) {
        if (distance(any.getWorldPosition2D(), level.getVector2("TapAt")) < kNear)
            balloon = &any;
    });
    mTime = balloon && !mStage.attempt.isDecided() ? mTime + dt : 0;
    const float shown = mTime - kPatience;
    hand->setVisible(shown > 0);
    if (shown <= 0)
        return;
    hand->setOpacity(std::min(shown / kFade, 1.0f));
    const float away = 0.35f + 0.2f * (1 + Tessaro::cosine(shown / kCycle * 2 * Tessaro::kPi));
    hand->setLocalPosition(mStage.camera.camera().worldToScreen(balloon->getWorldPosition2D()) +
                           hand->getScaledSize() * away);
}

}
