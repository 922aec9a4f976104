/*
 * Gives power-ups to the ducks of a level. Activating one notes what the ducks that can still be
 * filled are to get, and the step update hands it out: it moves magnets along with their ducks,
 * feeds drops at intervals and lets ducks take other fluids. All power-ups share one list of
 * ducks, so several can work on the same duck at once.
 */
#include "game/world/LevelPowerups.h"

#include "engine/core/Random.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/objects/Fan.h"
#include "game/world/LevelObjects.h"
#include "game/world/effects/LevelSounds.h"
#include "game/world/loading/ObjectPlacement.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr int kSoundMagnet = 609;
constexpr int kSoundAdapter = 611;
constexpr int kMostFedBabies = 8;
constexpr float kSecondsADrop = 0.4f, kSecondsABabysDrop = 0.5f;
constexpr float kForceVariation = 8;   // largest difference between the forces of two magnets
constexpr float kReachForBabies = 0.5f;

// Also true for notes that can't be filled until the previous one is full.
bool canBeFilled(const StarSeed& duck) {
    return !duck.isRemovalRequested() && duck.getState() != StarSeed::IsFull;
}

}

LevelPowerups::LevelPowerups(const LevelObjects& objects, ObjectPlacement& placement, LevelSounds& sounds)
    : mObjects(objects), mPlacement(placement), mSounds(sounds) {
    // The flag is static and outlives a level, so it is cleared here; otherwise an adapter from
    // the level before would still be in force.
    Fan::sAcceptAllFluids = false;
}

void LevelPowerups::_findDucks() {
    // Ducks that join the level after the list is filled aren't added; while it is empty, each
    // activation looks again.
    if (mHelped.empty())
        for (const auto& duck : mObjects.ducks())
            if (duck)
                mHelped.emplace_back().duck = duck;
}

void LevelPowerups::activate(PowerupType kind) {
    if (kind == kAdapter)
        Fan::sAcceptAllFluids = true;
    _findDucks();
    int babies = 0;
    for (Helped& helped : mHelped) {
        StarSeed* duck = helped.duck.get();
        if (!duck || !canBeFilled(*duck))
            continue;
        if (kind == kMagnet) {
            helped.wantsMagnet = true;
            _addMagnet(helped);
        } else if (kind == kDrop) {
            const bool isBaby = duck->getKind() == StarSeed::Baby;
            if (isBaby && ++babies > kMostFedBabies)
                continue;
            const float share = GameSettings::getTuningValue("DropPercentage", 0.9f);
            // With a share of 0.9, 25 particles give 22.5 and so 22 drops; 1 particle gives 0,
            // which is raised to 1. Another activation replaces what was left instead of adding to
            // it.
            helped.dropsLeft = std::max(1, int(share * float(duck->getParticlesToHatch())));
            helped.interval = isBaby ? kSecondsABabysDrop : kSecondsADrop;
            helped.sinceDrop = 0;
        } else if (kind == kAdapter) {
            helped.takesAnything = true;
            playLevelSound(kSoundAdapter);
        }
    }
}

bool LevelPowerups::isAtWork(PowerupType kind, const StarSeed& duck) const {
    return std::any_of(mHelped.begin(), mHelped.end(), [&](const Helped& helped) {
        return helped.duck.get() == &duck && (kind == kMagnet ? bool(helped.magnet) : helped.takesAnything);
    });
}

void LevelPowerups::_addMagnet(Helped& helped) {
    const StarSeed& duck = *helped.duck.get();
    // A duck that isn't collectable yet keeps its wish, and update() tries again in later steps.
    if (helped.magnet || !duck.isCollectable())
        return;
    using GameSettings::getTuningValue;
    const float reach =
        getTuningValue("VacuumMaxD", 20) * (duck.getKind() == StarSeed::Baby ? kReachForBabies : 1);
    // With the default settings, VacuumMaxForce lies between 37 and 45, drawn anew for each
    // magnet.
    helped.magnet =
        mPlacement.add("fan", "", "/Fluvo/Objects/vacuum_drain_invisible.hs", duck.getWorldPosition2D(), 0,
                       {{"FanType", "vacuum"},
                        {"IsPowerup", true},
                        {"VacuumForce", getTuningValue("VacuumForce", 45)},
                        {"VacuumMaxD", reach},
                        {"VacuumMaxForce", getTuningValue("VacuumMaxForce", 45) - kForceVariation +
                                               Tessaro::Chance::level().between(0, kForceVariation)},
                        {"VacuumOn", 1},
                        {"VacuumMinAngle", getTuningValue("VacuumMinAngle")},
                        {"VacuumMaxAngle", getTuningValue("VacuumMaxAngle", 360)},
                        {"VacuumFriction", getTuningValue("VacuumFriction", 0.4f)},
                        {"AllowFluid", int(duck.getAllowedFluid())}});
    playLevelSound(kSoundMagnet);
    mSounds.start(LevelSounds::Vacuum);
}

void LevelPowerups::update(float dt) {
    bool pulls = false;
    for (Helped& helped : mHelped) {
        StarSeed* duck = helped.duck.get();
        InteractiveObject* magnet = helped.magnet.get();
        if (!duck || !canBeFilled(*duck)) {
            if (magnet)
                magnet->requestRemoval();
            continue;
        }
        if (helped.wantsMagnet && !magnet)
            _addMagnet(helped);
        if (magnet) {
            magnet->setLocalPosition(duck->getWorldPosition2D() + Vector2(0, 2));
            pulls = true;
        }
        duck->setAcceptsAnyFluid(helped.takesAnything);
        // While a duck isn't collecting, her clock stands still and her drops are kept for later.
        if (helped.dropsLeft <= 0 || duck->getState() != StarSeed::Collecting)
            continue;
        helped.sinceDrop += dt;
        // At most one drop is fed in a step, and time beyond the interval is lost: with steps of
        // 0.25 seconds and an interval of 0.4, a drop comes every 0.5 seconds.
        if (helped.sinceDrop <= helped.interval)
            continue;
        helped.sinceDrop = 0;
        --helped.dropsLeft;
        duck->feedParticle();
    }
    if (!pulls && !mHelped.empty())
        mSounds.pause(LevelSounds::Vacuum);
}

}
