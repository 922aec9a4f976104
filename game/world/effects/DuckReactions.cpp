/*
 * Turns what happens to ducks into pictures, sounds and holes in the ground. duckDid() receives
 * each event and either adds a single effect or passes it to one of three methods, for drinking,
 * for the end of a duck and for travelling. Powerups at work are asked before the kind of the
 * duck, because their sounds replace the usual ones. Nothing here decides whether the level is
 * won.
 */
#include "game/world/effects/DuckReactions.h"

#include "engine/core/Random.h"
#include "engine/sound/SoundManager.h"
#include "game/objects/DuckEvent.h"
#include "game/objects/StarSeed.h"
#include "game/world/LevelParts.h"
#include "game/world/LevelPowerups.h"
#include "game/world/effects/IntroEffects.h"
#include "game/world/effects/ObjectReactions.h"

#include <algorithm>

namespace Fluvo {

namespace {

// Used for each gulp of a duck with the adapter, and again when it is full.
constexpr int kAdapterGulp = 612;
constexpr int kMagnetFull = 610;

// The steam rises slowly, while the spray flies to both sides and falls.
const Puff kSpoiled[] = {
    {.picture = kPoisonSteam, .size = {3, 4}, .life = {1, 1.25f}, .y = {0.05f, 0.1f}},
    {.picture = kPoisonSpray,
     .count = 9,
     .size = {0.6f, 1.3f},
     .life = {0.5f, 0.75f},
     .x = {-0.15f, 0.15f},
     .y = {0.05f, 0.25f},
     .falls = true},
};
// Single sparks: of the ring around a mega duck, of the trail of a travelling duck, and at its destination.
const Puff kShockwave = {.picture = kYellowStar, .size = {1.2f, 1.2f}, .life = {0.3f, 0.3f}};
const Puff kTrail = {.picture = kGreenStar, .size = {1.2f, 1.2f}, .life = {0.5f, 1}, .spread = 2};
const Puff kArrival = {
    .picture = kGreenStar, .pictures = 2, .size = {2, 2}, .life = {0.5f, 0.5f}, .spread = 2};

// Shows that a duck was lost, with a sign that rises and fades away.
void showLoss(LevelEffects& effects, Vector2 at, StarSeed::Kind kind) {
    constexpr float kSize = 8, kSeconds = 2.6f, kRise = 0.035f;
    // The sign grows with the duck: 8 * 1.5 = 12 for a mega duck and 8 * 0.7 = 5.6 for a baby.
    const float share = kind == StarSeed::Mega ? 1.5f : kind == StarSeed::Baby ? 0.7f : 1;
    Tessaro::Particle* sign =
        effects.spawn(LevelEffects::InFront, kLostDuck, at, {0, kRise}, kSize * share, kSeconds);
    // There may be no particle to be had, and then the loss is shown without a sign.
    if (!sign)
        return;
    // The same size at the end keeps the sign from shrinking or growing while it rises.
    sign->endSize = sign->size;
    sign->growTime = 0.15f;
    sign->fadeOutTime = 0.3f;
}

}

void DuckReactions::duckDid(const DuckEvent& event) {
    LevelEffects& effects = mLevel.effects;
    switch (event.type) {
    case DuckEvent::ParticleTaken:
        _duckDrank(event);
        break;
    // Both ends share a method, which tells them apart by the type.
    case DuckEvent::Full:
    case DuckEvent::Spoiled:
        _duckEnded(event);
        break;
    case DuckEvent::Cut:
        mIntroEffects.spawnRingBurst(event.position, event.strength);
        break;
    case DuckEvent::MegaAppeared:
        // A mega duck pushes things away as it appears. It is passed along itself, so that the
        // blast can tell it from the others.
        mReactions.explode(event.position, event.radius, event.power, 2 * event.radius, &event.duck);
        break;
    case DuckEvent::Shockwave:
        effects.add(LevelEffects::InFront, kShockwave, event.position);
        break;
    case DuckEvent::Revealed:
        mIntroEffects.spawnSparkBurst(event.position, 400, 0.6f);
        break;
    case DuckEvent::Trail:
        if (!event.cutsRock)   // a drilling duck leaves a tunnel instead
            effects.add(LevelEffects::InFront, kTrail, event.position);
        break;
    case DuckEvent::Sparkle:
        effects.add(LevelEffects::InFront, kArrival, event.position);
        break;
    case DuckEvent::Returned:
    case DuckEvent::DiggingOut:
    case DuckEvent::Travelling:
        _duckTravelled(event);
        break;
    }
}

void DuckReactions::_duckDrank(const DuckEvent& event) {
    constexpr int kGulp = 13, kFerrasGulp = 500;
    // The ring has the colour of the fluid that the duck accepts, and appears even for ducks that
    // drink without a sound.
    mLevel.effects.addRing(event.position, 3, sprayOf(event.duck.getAllowedFluid()), 0.5f);
    const StarSeed& duck = event.duck;
    if (mPowerups.isAtWork(kAdapter, duck)) {
        constexpr float kSofter = 0.1f, kSoftest = 0.3f;   // each gulp is softer than the last one
        // After 3 particles the volume is 1 - 0.3 = 0.7. From 7 on it stays at 0.3, so it never
        // fades to nothing.
        playLevelSound(kAdapterGulp, std::max(1 - kSofter * float(duck.getCollected()), kSoftest));
        return;
    }
    const bool isPlain = duck.getKind() == StarSeed::Normal;
    if (duck.getKind() == StarSeed::Baby)   // there are so many of them that they make no sound
        return;
    // Only normal ducks get Ferra's sound. Mega ducks and notes sound the same with every friend.
    if (isPlain && mLevel.character() == kFerra) {
        playLevelSound(kFerrasGulp);
        return;
    }
    const float volume = duck.getKind() == StarSeed::Mega           ? 0.5f
                         : isPlain && mLevel.character() == kGrumbo ? 0.8f
                                                                    : 1.0f;
    // The fuller the duck, the higher the sound.
    const int fifth = 5 * duck.getCollected() / std::max(duck.getParticlesToHatch(), 1);
    // With 12 of 30 particles, fifth is 60 / 30 = 2. A full duck would give 5, so the value is
    // capped at 4. The divisor is at least 1, in case a duck needs no particles.
    Tessaro::SoundManager::getInstancePtr()->playSound(kGulp, std::min(fifth, 4), volume, 1);
}

void DuckReactions::_duckEnded(const DuckEvent& event) {
    constexpr int kFull = 10, kMegaFull = 14, kBabyFull = 15, kSpoiledSound = 12;
    const StarSeed::Kind kind = event.duck.getKind();
    if (event.type == DuckEvent::Spoiled) {
        mLevel.effects.add(LevelEffects::BehindObjects, kSpoiled, event.position);
        playLevelSound(kSpoiledSound, kind == StarSeed::Mega ? 0.625f : kind == StarSeed::Baby ? 1.6f : 1);
        // A level that can be won with no ducks at all doesn't treat this one as lost. The steam
        // and sound remain, but the sign and the report are left out.
        if (std::ranges::count(mLevel.rules().duckCounts, 0) > 0)   // it counts as won, because it sleeps on
            return;
        showLoss(mLevel.effects, event.position, kind);
        if (WorldListener* listener = mLevel.listener)
            listener->duckWasLost(event.duck.getMishap());
        return;
    }
    // A full duck gets a bigger ring than a single gulp does.
    mLevel.effects.addRing(event.position, 10, sprayOf(event.duck.getAllowedFluid()), 0.8f);
    if (mPowerups.isAtWork(kAdapter, event.duck))
        playLevelSound(kAdapterGulp);
    else if (mPowerups.isAtWork(kMagnet, event.duck))
        playLevelSound(kMagnetFull);
    else if (kind == StarSeed::Mega)
        playLevelSound(kMegaFull, 0.625f);
    else if (kind == StarSeed::Baby)
        playLevelSound(kBabyFull, Tessaro::Chance::show().between(0.75f, 1.25f));
    else if (kind == StarSeed::Note)
        playNote(_placeInMelody(event.duck));
    else
        playLevelSound(kFull);
}

// The place of a note among all ducks of the level, counted from 0, decides its tone. Other ducks
// before it count too, so their order in the level matters. A note that isn't in the list would
// give the number of ducks.
int DuckReactions::_placeInMelody(const StarSeed& note) const {
    const auto& ducks = mLevel.objects.ducks();
    const auto found =
        std::find_if(ducks.begin(), ducks.end(), [&](const auto& duck) { return duck.get() == &note; });
    return int(found - ducks.begin());
}

void DuckReactions::_duckTravelled(const DuckEvent& event) {
    // Without a radius the duck leaves the ground as it is.
    if (event.radius <= 0)
        return;
    // A drilling duck also cuts rock, on top of what fingers can dig in this level.
    const MaterialSet soft = mLevel.ground.rules.diggable | (event.cutsRock ? kRocks : 0);
    if (event.type == DuckEvent::Travelling) {
        // Digs the whole way since the last event rather than single spots, so a fast duck leaves
        // no gaps.
        mLevel.cutter.dig(event.position, event.from, soft, event.radius);
        mReactions.blastObjects(event.position, event.radius, event.radius, &event.duck);
        return;
    }
    // The duck may replace this position with the one where it vanishes. Otherwise the hole is
    // made where the event happened.
    Vector2 next = event.position;
    event.duck.travel().vanishing(next);
    // The way starts and ends at the same point, which makes a single round hole.
    mLevel.cutter.dig(next, next, soft, event.radius);
}

}
