/*
 * Puts a short show on the kShow track of the stage's timeline: a hand fades in at a drop, slides
 * to a duck, fades out and leaves a pause. The drop and the duck are chosen once, when the lesson
 * is added, so the path stays the same if they move later. Without a matching pair, nothing is
 * added.
 */
#include "game/play/PullLesson.h"

#include "engine/actions/Action_Callback.h"
#include "engine/actions/Action_Tween.h"
#include "game/ground/FluidSimulation.h"
#include "game/play/HeadsUpDisplay.h"
#include "game/play/Stage.h"
#include "game/world/LevelObjects.h"
#include "game/world/effects/IntroEffects.h"

#include <limits>
#include <optional>

namespace Fluvo {

namespace {

struct Way {
    Vector2 fluid, duck;
    FluidType kind;
};

// The shortest way from a drop to a duck that wants it. Empty: there is none.
std::optional<Way> findWay(World& world) {
    std::optional<Way> way;
    float shortest = std::numeric_limits<float>::max();
    for (const auto& duck : world.objects().ducks())
        if (duck)
            world.fluid().forEach(duck->getAllowedFluid(), [&](int drop) {
                const Vector2 from = world.fluid().position(drop), to = duck->getWorldPosition2D();
                // Of two ways with the same length, the one found first stays.
                if (distance(from, to) >= shortest)
                    return;
                shortest = distance(from, to);
                way = {from, to, duck->getAllowedFluid()};
            });
    return way;
}

}

void addPullLesson(Stage& stage) {
    constexpr float kFadeIn = 0.5f, kPull = 1.5f, kFadeOut = 0.25f, kPause = 0.75f;
    constexpr int kPuffs = 24;
    const std::optional<Way> way = findWay(*stage.world);
    if (!way)
        return;
    // The way is copied, because this runs long after the function has returned. The stage is only
    // referenced and has to outlive the steps.
    const auto show = [&stage, way = *way](float place, float opacity) {
        const Vector2 at = lerp(way.fluid, way.duck, place);
        if (Tessaro::Widget* hand = stage.widgets.getWidget(HeadsUpDisplay::kHand)) {
            hand->setVisible(opacity > 0);
            hand->setOpacity(opacity);
            hand->setLocalPosition(stage.camera.camera().worldToScreen(at) + hand->getScaledSize() / 2);
        }
        return at;
    };
    const auto add = [&stage](float seconds, std::function<void(float)> step) {
        stage.timeline.add<Tessaro::Action_Tween>(Stage::kShow, seconds, std::move(step));
    };
    add(kFadeIn, [=](float t) { show(0, t); });
    add(kPull, [=, &stage, puffs = 0](float t) mutable {
        // Eases the slide at both ends: t = 0.25 gives place 0.156, and t = 0.5 gives 0.5.
        const Vector2 at = show(t * t * (3 - 2 * t), 1);
        // The counter lives on between calls, so slow frames catch up: from t = 0.25 to 0.5, it
        // goes from 6 to 12.
        for (; puffs < int(t * kPuffs); ++puffs)
            stage.world->introEffects().followHand(way->kind, at);
    });
    add(kFadeOut, [=](float t) { show(1, 1 - t); });
    stage.timeline.add<Tessaro::Action_Delay>(Stage::kShow, kPause);
}

}
