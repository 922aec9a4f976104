/*
 * Applies the one tool that the rules of the level choose at every place where a finger holds it.
 * Pull, push and drill act anew in each step, while pouring is metered by mDue, so that its rate
 * doesn't depend on the length of a step.
 */
#include "game/world/fingers/FingerTools.h"

#include "engine/core/Random.h"
#include "engine/core/Trigonometry.h"
#include "game/world/LevelParts.h"
#include "game/world/effects/ObjectReactions.h"
#include "game/world/fingers/LevelFingers.h"

#include <algorithm>

namespace Fluvo {

struct FingerTools::Spring {
    float reach, stiffness;
    bool pulls;
};

void FingerTools::update(float dt) {
    constexpr Spring kPull = {4.8f, 1500, true}, kPush = {6.9f, 250, false};
    constexpr float kDropsASecond = 3;   // for each finger
    mDue += kDropsASecond * dt;
    // Only whole drops are poured, and the fraction is kept for later. With steps of 1/60 second,
    // 0.05 is added each time, so a drop is due every 20 steps. Whole drops are taken off even if
    // no finger is down, so they don't pile up.
    const int drops = int(mDue);
    mDue -= float(drops);
    for (const auto& [finger, place] : mFingers.getToolPlaces())
        switch (mLevel.rules().tool) {
        case FingerTool::Pull:
            _moveFluid(place, kPull);
            break;
        case FingerTool::Push:
            _moveFluid(place, kPush);
            break;
        case FingerTool::Pour:
            _pour(place, drops);
            break;
        case FingerTool::Drill:
            _drill(place);
            break;
        case FingerTool::None:
        case FingerTool::Tap:
            break;
        }
}

// Pulls or pushes fluid like a damped spring that is stretched or compressed by a tenth of its length.
void FingerTools::_moveFluid(Vector2 place, const Spring& spring) {
    FluidSimulation& fluid = mLevel.ground.fluid;
    fluid.forEach([&](int particle) {
        const Vector2 away = fluid.position(particle) - place;
        const float distance = away.length();
        // The tiny lower limit avoids a division by zero under the finger. The search for walls is
        // the slowest test and comes last.
        if (distance > spring.reach || distance <= 0.0001f || _isSeparated(place, fluid.position(particle)))
            return;
        const Vector2 outwards = away / distance;
        const float pull = spring.stiffness * 0.1f * distance;
        const float damping = dot(fluid.velocity(particle), outwards);
        // The force grows with the distance up to the reach, and then ends. Pulling at 4 units
        // gives 1500 * 0.1 * 4 = 600 towards the finger. Damping is subtracted in both cases, as
        // it brakes movement along the line to the finger, whichever way it goes.
        fluid.force(particle) += outwards * (spring.pulls ? -pull - damping : pull - damping);
    });
}

// A strong pull would drag fluid through rock, or through a gate that is shut.
bool FingerTools::_isSeparated(Vector2 finger, Vector2 drop) const {
    SoilHit wall;
    if (mLevel.ground.soil.raycast(finger, drop, ~kRocks, 0, wall))
        return true;
    const auto& objects = mLevel.objects.all();
    return std::any_of(objects.begin(), objects.end(), [&](const auto& object) {
        float distance;
        Vector2 hit, normal;
        return object->isGate() && object->shapes().raycast(finger, drop, -1, distance, hit, normal);
    });
}

void FingerTools::_pour(Vector2 place, int drops) {
    constexpr float kNear = 2.4f, kFar = 6;
    constexpr int kTries = 10;
    // Drops change the level, so they use another source of chance than pictures and sounds, which
    // take Chance::show().
    Tessaro::Random& chance = Tessaro::Chance::level();
    for (; drops > 0; --drops)
        for (int i = 0; i < kTries; ++i) {
            const float angle = chance.between(0, 2 * Tessaro::kPi), away = chance.between(kNear, kFar);
            const Vector2 at = place + Vector2(Tessaro::cosine(angle), Tessaro::sine(angle)) * away;
            // Only empty places between 2.4 and 6 units from the finger will do. After ten misses,
            // the drop is given up.
            if (mLevel.ground.soil.materialAt(at) != kEmpty)
                continue;
            if (const int drop = mLevel.ground.fluid.addParticle(kWater, at); drop != kNoParticle)
                mLevel.ground.fluid.slowDown(drop, 0.1f, 20);
            // Ends the tries even if no particle could be added.
            break;
        }
}

void FingerTools::_drill(Vector2 place) {
    constexpr float kRadius = 6, kPower = 400;
    constexpr Puff kDust = {.picture = kBlast,
                            .count = 4,
                            .size = {9, 10},
                            .life = {0.5f, 0.5f},
                            .spread = 2.5f,
                            .turn = Puff::AnyWay};
    if (WorldListener* listener = mLevel.listener)
        listener->groundShook(false);
    mLevel.ground.fluid.pushParticlesFrom(place, kRadius, kPower);
    mLevel.effects.add(LevelEffects::InFront, kDust, place);
    mLevel.cutter.dig(place, place, mLevel.ground.rules.diggable | kRocks | only(kCoal), kRadius);
    // With equal radii, every object that is hit gets true, and without a source none is spared.
    mReactions.blastObjects(place, kRadius, kRadius, nullptr);
}

}
