/*
 * Turns the world's remaining seconds into a minutes-and-seconds label and animates it. The
 * world's challenges hold the time: run() passes it on there, and update() only reads it.
 * levelStarted() comes first in a level, since it sets the visibility and restarts the entrance
 * that update() counts down.
 */
#include "game/play/ExpertClock.h"

#include "engine/scene/Curve.h"
#include "engine/scene/CurveManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/play/Stage.h"
#include "game/world/loading/LevelStart.h"
#include "game/world/winning/LevelChallenges.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace Fluvo {

namespace {

enum Widgets { kClock = 20, kRestingPlace = 21 };
constexpr float kLastSeconds = 10;

// A duck rush gets no clock, even if it has a time limit.
bool hasClock(World& world) {
    return world.challenges().getSecondsLeft() && world.getStart().type != kDuckRush;
}

// Returns a factor for the scale. The curve runs from 0 to 1 once a second: 9.25 seconds left give
// 10 - 9.25 = 0.75.
float pulseAt(float secondsLeft) {
    if (secondsLeft > kLastSeconds || secondsLeft <= 0)
        return 1;
    const auto curve =
        Tessaro::CurveManager::getManager()->getCurve("/Fluvo/Curves/one_to_one_bounce_fade.xml");
    return curve ? curve->evaluate(std::ceil(secondsLeft) - secondsLeft) : 1;
}

}

void ExpertClock::levelStarted(bool withEntrance) {
    mStage.setVisible({kClock}, hasClock(*mStage.world));
    mEntrance = withEntrance ? kEntranceSeconds : 0;
    update(0, 1);
}

void ExpertClock::run(float dt) { mStage.world->challenges().passTime(dt); }

void ExpertClock::hide() { mStage.setVisible({kClock}, false); }

bool ExpertClock::isVisible() const {
    const Tessaro::Widget* clock = mStage.widgets.getWidget(kClock);
    return clock && clock->isVisible();
}

// Without a limit the value counts as 0, which isn't below 0, so such a level never runs out.
bool ExpertClock::hasRunOut() const { return mStage.world->challenges().getSecondsLeft().value_or(0) < 0; }

void ExpertClock::update(float dt, float strength) {
    auto* clock = mStage.widgets.getWidget<Tessaro::Widget_Label>(kClock);
    const Tessaro::Widget* rest = mStage.widgets.getWidget(kRestingPlace);
    if (!hasClock(*mStage.world) || !clock || !rest)
        return;
    const float left = *mStage.world->challenges().getSecondsLeft();
    const int seconds = std::max(int(std::floor(left)), 0);
    char text[16];
    // The cap on the minutes keeps the text within the buffer: the longest is "1000:59".
    std::snprintf(text, sizeof text, "%d:%02d", std::min(seconds / 60, 1000), seconds % 60);
    clock->setText(text);

    // The clock starts in the middle of the screen, and fades out on the way to its place, which the title
    // still covers. It appears there together with the buttons.
    mEntrance = std::max(mEntrance - dt, 0.0f);
    // Stays 1 for the first of the two seconds, then falls to 0. With 0.5 seconds to go, the clock
    // is halfway and 1.5 times its size, before the pulse.
    const float way = std::min(mEntrance, 1.0f);
    clock->setLocalPosition(
        Tessaro::lerp(rest->getLocalPosition2D(), mStage.widgets.getScreenSize() / 2, way));
    const float scale = (1 + way) * pulseAt(left);
    clock->setLocalScale(Vector2(scale, scale));
    clock->setOpacity(std::max(way, strength));
}

}
