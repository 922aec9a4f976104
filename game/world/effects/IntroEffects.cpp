/*
 * Plays effects around the start of a level in two ways. Bursts, clouds and the pictures that fly
 * to a hand are spawned at once and then live on in the level's particle pools. The duck swap and
 * the row sweep are queued on two tracks of a timeline and move on only in update(). Both have a
 * counterpart that makes the change at once. The sweep counts its rows in mRow, which is not set
 * back, so it goes through the grid once.
 */
#include "game/world/effects/IntroEffects.h"

#include "engine/actions/Action_Callback.h"
#include "engine/actions/Action_Tween.h"
#include "engine/core/Random.h"
#include "engine/core/Trigonometry.h"
#include "game/world/LevelParts.h"

namespace Fluvo {

namespace {

// About 13.9 units, measured from the level's focus; the sweep and convertFarRock() share it.
constexpr float kFarFromFriend = 38.89f / 2.8f;   // units; nearer to the friend, rock stays as it is

const Puff kRockDust[] = {{.picture = kCutRockSteam,
                           .pictures = 3,
                           .size = {5, 5},
                           .life = {0.5f, 1},
                           .x = {-0.1f, 0.1f},
                           .y = {-0.1f, 0.1f},
                           .turn = Puff::Spinning,
                           .fadeOut = 0.3f},
                          {.picture = kCutRock,
                           .pictures = 5,
                           .count = 3,
                           .size = {3, 3},
                           .life = {0.3f, 0.6f},
                           .x = {-0.1f, 0.1f},
                           .y = {-0.1f, 0.1f},
                           .turn = Puff::Spinning,
                           .falls = true}};

Vector2 towards(float angle) { return {Tessaro::cosine(angle), Tessaro::sine(angle)}; }

}

// Eight rings start 45 degrees apart on a circle of 3.5 * scale units and drift outwards.
void IntroEffects::spawnRingBurst(Vector2 centre, float scale) {
    for (int i = 0; i < 8; ++i) {
        const Vector2 way = towards(float(i) * Tessaro::kPi / 4);
        Tessaro::Particle* puff = mLevel.effects.spawn(
            LevelEffects::InFront, kRing, centre + way * (3.5f * scale), way * (0.15f * scale),
            Tessaro::Chance::show().between(2.5f, 3.5f) * scale, 0.75f);
        if (!puff)
            return;
        puff->angle = Tessaro::Chance::show().between(0, 360);
        puff->growTime = 0.075f;
        puff->growEased = puff->shrinkEased = true;
    }
}

void IntroEffects::wrapInClouds(Vector2 centre) {
    // The clouds start within a square of 18 by 18 units and take 60 of the front plane's 500
    // places.
    constexpr Puff kClouds = {.picture = kSteamPuffs,
                              .pictures = 3,
                              .count = 60,
                              .size = {9, 13},
                              .life = {0.6f, 1.1f},
                              .x = {-0.05f, 0.05f},
                              .y = {-0.05f, 0.05f},
                              .spread = 9,
                              .turn = Puff::Spinning,
                              .fadeOut = 0.3f};
    constexpr Vector2 kBelowHead = {0, -3};
    mLevel.effects.add(LevelEffects::InFront, kClouds, centre + kBelowHead);
}

void IntroEffects::spawnSparkBurst(Vector2 point, int stars, float speed) {
    Tessaro::Random& chance = Tessaro::Chance::show();
    for (int i = 0; i < stars; ++i) {
        const Vector2 step = towards(chance.between(0, 2 * Tessaro::kPi)) * chance.between(speed / 3, speed);
        const float life = chance.between(0.2f, 2);
        // Picks green or yellow, so kYellowStar must stay right after kGreenStar.
        Tessaro::Particle* star = mLevel.effects.spawn(LevelEffects::InFront, kGreenStar + chance.below(2),
                                                       point, step, chance.between(1, 4), life);
        if (!star)
            return;
        star->angle = chance.between(0, 360);
        star->spin = chance.between(-6.28f, 6.28f);
        star->growTime = 0.1f * life;
    }
}

// Only normal ducks and notes are replaced by those of another friend (LevelRules::duckCategory).
template <class F> void IntroEffects::_forEachSwapped(F&& f) {
    // Without a duckCategory nothing is swapped. This check also lets applyCharacterToDucks()
    // dereference it without a test of its own.
    if (!mLevel.rules().duckCategory)
        return;
    for (const auto& duck : mLevel.objects.ducks())
        if (duck && (duck->getKind() == StarSeed::Normal || duck->getKind() == StarSeed::Note))
            f(*duck.get());
}

// Queues 1 + 0.25 seconds of growing and shrinking, then the change, then 0.25 + 0.1 seconds back
// to normal size: 1.6 seconds in all.
void IntroEffects::playDuckSwapSequence() {
    const Vector2 size = Vector2(1, 1) * mLevel.cellSize();
    const auto scale = [&](float seconds, float from, float to) {
        // The tween runs after this method has returned, so it copies size, from and to.
        // References to these locals would dangle.
        mTimeline.add<Tessaro::Action_Tween>(kSwap, seconds, [=, this](float t) {
            _forEachSwapped([&](StarSeed& duck) { duck.setLocalScale(size * (from + (to - from) * t)); });
            // Of the four tweens just the first starts at 1 and grows, so the ducks sparkle in its
            // first 0.4 seconds.
            if (to > from && from == 1 && t < 0.4f)
                _sparkleDucks();
        });
    };
    scale(1, 1, 1.2f);
    scale(0.25f, 1.2f, 0);
    // The ducks have size 0 now, which hides the change. They must still be Normal or Note after
    // it, or the next tweens would skip them and leave them at size 0.
    mTimeline.add<Tessaro::Action_Callback>(kSwap, [this] {
        constexpr int kSwapSound = 511;
        playLevelSound(kSwapSound);
        applyCharacterToDucks();
    });
    scale(0.25f, 0, 1.2f);
    scale(0.1f, 1.2f, 1);
}

void IntroEffects::applyCharacterToDucks() {
    _forEachSwapped([this](StarSeed& duck) { duck.transformInto(*mLevel.rules().duckCategory); });
}

void IntroEffects::_sparkleDucks() {
    constexpr Puff kSparkles = {.picture = kRushSparkle,
                                .count = 10,
                                .size = {1.1f, 1.1f},
                                .life = {0.5f, 1},
                                .x = {-0.14f, 0.14f},
                                .y = {-0.14f, 0.14f},
                                .turn = Puff::Spinning};
    _forEachSwapped([&](StarSeed& duck) {
        mLevel.effects.add(LevelEffects::BehindObjects, kSparkles, duck.getWorldPosition2D());
    });
}

void IntroEffects::startRowSweep() {
    const int rows = mLevel.ground.soil.grid().rows();
    mTimeline.add<Tessaro::Action_Tween>(kSweep, 1, [=, this](float t) {
        // Catches up after a slow frame: with 40 rows, a jump of t from 0.5 to 0.75 sweeps rows 20
        // to 29 in one go.
        while (float(mRow) < t * float(rows))
            _sweepNextRow();
    });
}

void IntroEffects::_sweepNextRow() {
    Soil& soil = mLevel.ground.soil;
    bool changed = false;
    for (int column = 0; column < soil.grid().columns(); ++column) {
        const GridCell cell = {column, mRow};
        const Vector2 centre = soil.grid().getCellCenter(cell);
        if (soil.at(cell) != kRock || distance(centre, mLevel.focus) < kFarFromFriend)
            continue;
        soil.set(cell, kDrillerRock);
        mLevel.effects.add(LevelEffects::BehindObjects, kRockDust, centre);
        changed = true;
    }
    // Counts on even if nothing in the row changed, or the loop in startRowSweep() would not end.
    ++mRow;
    // A row without far rock doesn't prolong the sound, but the listener hears of it all the same.
    if (changed)
        mLevel.sounds.keep(LevelSounds::Crumble, 0.1f);
    if (WorldListener* listener = mLevel.listener)
        listener->groundShook(true);
}

void IntroEffects::convertFarRock() { mLevel.ground.soil.convertFarRock(mLevel.focus, kFarFromFriend); }

void IntroEffects::followHand(FluidType kind, Vector2 hand) {
    constexpr float kNear = 1, kFar = 5, kSeconds = 0.5f;
    constexpr int kPictures = 4;
    Tessaro::Random& chance = Tessaro::Chance::show();
    for (int i = 0; i < kPictures; ++i) {
        const Vector2 way = towards(chance.between(0, 2 * Tessaro::kPi)) * chance.between(kNear, kFar);
        const float size = kind == kSteam ? chance.between(3, 5) : 1.6f;
        // The picture covers its way in kSeconds * kRate steps, so it reaches the hand as its life
        // ends. If kRate were 60, that would be 30 steps of a thirtieth each.
        Tessaro::Particle* picture =
            mLevel.effects.spawn(LevelEffects::InFront, sprayOf(kind), hand + way,
                                 way * (-1 / (kSeconds * Tessaro::Particle::kRate)), size, kSeconds);
        if (!picture)
            return;
        picture->endSize = picture->size;
        picture->fadeInTime = picture->fadeOutTime = kSeconds / 3;
    }
}

void IntroEffects::update(float dt) { mTimeline.step(dt); }

}
