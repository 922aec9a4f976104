/*
 * Turns events in a level into sounds, puffs, holes in the soil, pushed fluid and reports to the
 * challenges and to mFates. Most methods handle one event at once and keep nothing. Lit bombs,
 * rings of light, pressed switches and winds outlast their event: they are stored here, and
 * update() carries on the sparks and rings from step to step. The loops in mLevel.sounds are
 * shared by all objects, so sets and counters decide when the last cause of a loop has gone.
 */
#include "game/world/effects/ObjectReactions.h"

#include "engine/core/Random.h"
#include "engine/core/Trigonometry.h"
#include "engine/sound/SoundManager.h"
#include "game/objects/Algae.h"
#include "game/objects/Bomb.h"
#include "game/objects/Collectible.h"
#include "game/objects/FluidBalloon.h"
#include "game/objects/Spout.h"
#include "game/objects/Switch.h"
#include "game/world/LevelParts.h"
#include "game/world/winning/FluidFate.h"
#include "game/world/winning/LevelChallenges.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

namespace {

constexpr int kSoundPour = 80;   // sound of the first drop, one for each kind of fluid

// This puff, kFilling and kStoneSpits name no picture, because inColour() puts in the one for the
// kind of fluid.
const Puff kPouring = {
    .size = {0.35f, 0.8f}, .life = {0.25f, 0.5f}, .x = {-0.08f, 0.08f}, .y = {-0.04f, 0.08f}, .falls = true};

const Puff kFuseSpark = {.picture = kYellowStar,
                         .chance = 1 / 3.0f,
                         .size = {1.25f, 2},
                         .life = {0.75f, 1.25f},
                         .x = {-0.1f, 0.1f},
                         .y = {-0.1f, 0.1f},
                         .turn = Puff::AnyWay};
const Puff kFireball = {.picture = kBlast,
                        .count = 5,
                        .size = {12, 18},
                        .life = {0.5f, 0.8f},
                        .spread = 5,
                        .turn = Puff::AnyWay,
                        .fadeOut = 0.35f};
const Puff kRubble[] = {{.picture = kRockPieces,
                         .pictures = 6,
                         .count = 12,
                         .size = {1.5f, 2.8f},
                         .life = {0.6f, 1.1f},
                         .x = {-0.35f, 0.35f},
                         .y = {0, 0.4f},
                         .spread = 2,
                         .turn = Puff::Spinning,
                         .falls = true},
                        {.picture = kCutRockSteam,
                         .pictures = 3,
                         .count = 8,
                         .size = {6, 10},
                         .life = {0.9f, 1.5f},
                         .x = {-0.1f, 0.1f},
                         .y = {0.02f, 0.1f},
                         .spread = 4,
                         .turn = Puff::Spinning,
                         .fadeOut = 0.8f}};
const Puff kBubble = {.picture = kPoisonBubble,
                      .size = {2, 4},
                      .life = {0.5f, 0.6f},
                      .x = {-0.1f, 0.1f},
                      .y = {0.025f, 0.125f}};
// Shown when ooze turns algae into rock: a bubble and two puffs of steam at the same place.
const Puff kStone[] = {{.picture = kOozeBubble, .size = {2, 4}, .life = {0.5f, 0.6f}, .y = {0.025f, 0.125f}},
                       {.picture = kSteamPuffs,
                        .pictures = 3,
                        .count = 2,
                        .size = {3, 4},
                        .life = {0.5f, 0.75f},
                        .x = {-0.1f, 0.1f},
                        .y = {0.1f, 0.2f},
                        .turn = Puff::Spinning}};
const Puff kFilling = {.chance = 0.5f,
                       .size = {0.6f, 1},
                       .life = {0.4f, 0.6f},
                       .x = {-0.15f, 0.15f},
                       .y = {-0.05f, 0.1f},
                       .turn = Puff::Spinning};
const Puff kBurst[] = {{.picture = kGiftPieces,
                        .pictures = 2,
                        .count = 8,
                        .size = {2, 3},
                        .life = {0.5f, 1},
                        .x = {-0.3f, 0.3f},
                        .y = {-0.1f, 0.3f},
                        .spread = 1,
                        .turn = Puff::Spinning,
                        .falls = true},
                       {.picture = kWaterSpray,
                        .count = 8,
                        .size = {0.5f, 1.2f},
                        .life = {0.5f, 1},
                        .x = {-0.3f, 0.3f},
                        .y = {-0.1f, 0.3f},
                        .spread = 1,
                        .falls = true}};
const Puff kFrostFlake = {.picture = kFrost,
                          .pictures = 3,
                          .size = {3, 4},
                          .life = {0.65f, 0.75f},
                          .spread = 0.5f,
                          .turn = Puff::Spinning,
                          .fadeOut = 0.75f};
const Puff kStoneSpits = {.count = 5,
                          .size = {0.6f, 1.4f},
                          .life = {0.6f, 0.9f},
                          .x = {-0.2f, 0.2f},
                          .y = {-0.05f, 0.15f},
                          .spread = 0.5f,
                          .turn = Puff::Spinning,
                          .falls = true};

// When a finger touches a button, a drop shows what the button needs.
const Puff kShedDrop = {
    .picture = kWantedDrop, .size = {6, 6}, .life = {0.8f, 0.8f}, .y = {0.14f, 0.15f}, .falls = true};

// Takes the puff by value, so the shared constants keep their own picture.
Puff inColour(Puff spray, FluidType kind) {
    spray.picture = sprayOf(kind);
    return spray;
}

}

void ObjectReactions::switchKnocked(Switch& button) {
    const AABB& body = button.shapes().bounds();
    // The drop starts one unit above the top edge, in the middle of the button: over a body from x
    // = 4 to 8 with its top at y = 10, that is (6, 11).
    mLevel.effects.add(LevelEffects::InFront, kShedDrop, {body.centre().x, body.max.y + 1});
}

void ObjectReactions::fluidPoured(const Spout& spout, FluidType kind, Vector2 at) {
    // Each kind has its own loop, counted from Pour. There are five places before Fan, so a sixth
    // kind of fluid would play the sound of the fan. A mute spout skips the sounds only; splashes
    // and reports still follow.
    if (const auto loop = LevelSounds::Loop(int(LevelSounds::Pour) + kind); !spout.isMute()) {
        // Has to be asked before keep() below, which makes it true. The sound of the first drop is
        // therefore heard again only after the loop of this fluid has run out, half a second after
        // its last drop.
        if (!mLevel.sounds.isKept(loop))
            playLevelSound(kSoundPour + kind);
        mLevel.sounds.keep(loop, 0.5f);
        if (spout.isSprinkler())
            mLevel.sounds.keep(LevelSounds::Sprinkler, 0.5f);
    }
    // Steam is a cloud already, and a spout whose mouth is in the soil makes no splashes.
    if (kind != kSteam && has(kOpenGround, mLevel.ground.soil.materialAt(at)))
        mLevel.effects.add(LevelEffects::BehindObjects, inColour(kPouring, kind), at);
    // Reported before hasFailed() is read, so the resident reacts to the state of the challenges
    // after this drop.
    mChallenges.onSpoutUsed(spout);
    if (LevelFriend* resident = mLevel.resident.get();
        resident && kind == kSteam && spout.isGoal() && !mChallenges.hasFailed())
        resident->playOrgan();
}

// Whatever can be dug in this level, and also rock, coal and algae. The drill in FingerTools has a
// similar list, but without algae.
MaterialSet ObjectReactions::_breakable() const {
    return mLevel.ground.rules.diggable | kRocks | only(kCoal) | only(kAlgae);
}

void ObjectReactions::explode(Vector2 at, float radius, float power, float farRadius,
                              const InteractiveObject* source) {
    if (WorldListener* listener = mLevel.listener)
        listener->groundShook(true);
    mLevel.cutter.dig(at, at, _breakable(), radius);
    // The source is left out, so a bomb isn't hit by its own blast. It may be null, and then no
    // object is spared.
    blastObjects(at, radius, farRadius, source);
    mLevel.ground.fluid.pushParticlesFrom(at, radius, power);
}

// Passes true to objects closer than `radius` and false to those between it and `farRadius`. With
// radii of 6 and 10, an object 4 units away gets true, one at 8 gets false, and one at 10 gets
// nothing. Distances are measured to the position of an object, not to its edge.
void ObjectReactions::blastObjects(Vector2 at, float radius, float farRadius,
                                   const InteractiveObject* source) {
    // An object that explodes may remove others, but only at the end of the step.
    for (const auto& object : mLevel.objects.all())
        if (const float away = distance(object->getWorldPosition2D(), at);
            object.get() != source && away < farRadius && !object->isRemovalRequested())
            object->blasted(away < radius);
}

void ObjectReactions::update(float dt) {
    // Bombs that are gone leave empty pointers, which must be dropped before the loop below uses
    // them.
    std::erase_if(mLitBombs, [](const auto& bomb) { return !bomb; });
    for (const auto& bomb : mLitBombs) {
        constexpr Vector2 kFuseEnd(4.6f, 4.2f);   // in cells from the middle of bomb.png
        // Goes through the bomb's own coordinates, so the spark stays at the fuse when the bomb
        // rolls.
        mLevel.effects.add(LevelEffects::InFront, kFuseSpark, bomb->localToWorld(kFuseEnd));
    }

    // Three rings of light, one after another, show what a switch has turned on.
    constexpr int kRings = 3;
    constexpr float kPause = 1 / 3.0f;
    for (Pulse& pulse : mPulses) {
        pulse.time += dt;
        // The first ring comes at the first update, the second after a third of a second and the
        // third after two thirds. The source is tested too, as it may vanish between two rings.
        if (!pulse.source || pulse.time <= float(pulse.rings) * kPause)
            continue;
        ++pulse.rings;
        // The switch itself gets a ring whatever pulses() says; other objects in its tree get one
        // only if pulses() is true.
        pulse.source->visitTree([&](Tessaro::Node& node) {
            const auto* thing = dynamic_cast<const InteractiveObject*>(&node);
            if (thing && (thing == pulse.source.get() || thing->pulses()))
                _addRing(thing->getWorldPosition2D());
        });
    }
    // Also drops pulses whose source has vanished, which the loop above only skips.
    std::erase_if(mPulses, [](const Pulse& pulse) { return !pulse.source || pulse.rings >= kRings; });
}

void ObjectReactions::_addRing(Vector2 at) {
    Tessaro::Particle* ring = mLevel.effects.spawn(LevelEffects::InFront, kPulse, at, {}, 8, 0.8f);
    // There may be no particle to be had; then the ring is simply left out.
    if (!ring)
        return;
    ring->growTime = 0.8f;
    ring->fadeOutTime = 0.6f;
    ring->size = {24, 24};
}

// All moving objects share one sound.
void ObjectReactions::slides(float distance) {
    constexpr float kMoment = 0.05f;
    // An object that moves further in a step sounds higher: 0.1 units give a pitch of 1.1. If
    // several objects slide in the same step, the last one sets the pitch.
    mLevel.sounds.setPitch(LevelSounds::Slide, 1 + distance);
    // The time has to be longer than a step, or the sound would break off between two calls.
    mLevel.sounds.keep(LevelSounds::Slide, kMoment);
}

void ObjectReactions::switched(Switch& button, bool on) {
    mChallenges.onSwitchUsed(button);
    // Erased first whichever way the switch turns, so the set holds just the other switches when
    // it is tested below. The loop stops only when none of them is on.
    mSwitchesOn.erase(&button);
    if (!on) {
        if (mSwitchesOn.empty())
            mLevel.sounds.pause(LevelSounds::Switch);
        return;
    }
    mSwitchesOn.insert(&button);
    mLevel.sounds.start(LevelSounds::Switch);
    // A momentary switch shows no rings.
    if (!button.isMomentary())
        mPulses.push_back({&button});
}

void ObjectReactions::collected(Collectible& thing) {
    mLevel.effects.addRing(thing.getWorldPosition2D(), 10, kWaterSpray, 0.8f);
    const Sprite* body = thing.sprites().get(ObjectSprites::Background, 0);
    // Without a background picture, the listener gets a size of zero.
    const Vector2 seen = body ? frameSize(*body) * body->getWorldScale2D() : Vector2();
    const Vector2 size(std::fabs(seen.x), std::fabs(seen.y));   // pictures are mirrored in a level
    if (WorldListener* listener = mLevel.listener)
        listener->collectiblePicked({thing.getId(), thing.getWorldPosition2D(), size, thing.getColor()});
}

void ObjectReactions::bombLit(Bomb& bomb) { mLitBombs.push_back({&bomb}); }

void ObjectReactions::bombExploded(Bomb& bomb) {
    const Vector2 at = bomb.getWorldPosition2D();
    // After the end, the friend is already happy or sad.
    const bool isOver = mChallenges.hasFailed() || mChallenges.isWon();
    if (LevelFriend* resident = mLevel.resident.get(); resident && !isOver)
        resident->play("Explosion");
    mLevel.effects.add(LevelEffects::BehindObjects, kRubble, at);
    mLevel.effects.add(LevelEffects::InFront, kFireball, at);
    // Both radii are the same, so there is no outer zone, and each object that is hit gets true
    // from blastObjects().
    explode(at, bomb.getBlastRadius(), bomb.getBlastPower(), bomb.getBlastRadius(), &bomb);
    // Comes last, when soil, objects and fluid have already felt the blast.
    mChallenges.onExplosion();
}

// Ooze turns the middle of the patch into rock.
void ObjectReactions::algaeEaten(Algae& patch, GridCell cell, bool byOoze) {
    Soil& soil = mLevel.ground.soil;
    // The middle is a circle as wide as the shorter side of the patch. In a patch of 10 by 6
    // units, ooze petrifies cells up to 3 units from the centre; the others become empty, as they
    // do with any other fluid.
    const Vector2 at = soil.grid().getCellCenter(cell), size = patch.shapes().bounds().size();
    const bool petrifies =
        byOoze && distance(at, patch.getWorldPosition2D()) <= std::min(size.x, size.y) * 0.5f;
    soil.set(cell, petrifies ? kRock : kEmpty);
    if (petrifies) {
        mLevel.effects.add(LevelEffects::InFront, kStone, at);
        // The pitch rises by 0.05 a cell as long as the next one follows within a second: the
        // first cell sounds at 1, the eleventh at 1.5.
        mLevel.sounds.keepRising(LevelSounds::AlgaePetrify, 1, 0.05f);
        return;
    }
    mLevel.effects.add(LevelEffects::InFront, kBubble, at);
    // Rises far more slowly than the sound above, and starts again at 1 after a quarter of a
    // second without a cell.
    mLevel.sounds.keepRising(LevelSounds::AlgaeDie, 0.25f, 0.001f);
}

void ObjectReactions::fluidDrained(FluidType kind) { mFates.left(kind); }

void ObjectReactions::fluidTurned(FluidType from, FluidType into, Vector2 at) {
    // Every change is recorded, but only those of steam are seen or heard here.
    mFates.turned(from, into);
    if (from != kSteam)
        return;
    // Steam that becomes water shows frost and doesn't sizzle.
    if (into == kWater)
        return mLevel.effects.add(LevelEffects::InFront, kFrostFlake, at);
    mLevel.effects.add(LevelEffects::InFront, inColour(kStoneSpits, into), at);
    mLevel.sounds.keep(LevelSounds::Sizzle, 0.3f);
}

void ObjectReactions::balloonFilled(FluidBalloon& balloon, FluidType kind) {
    const bool isSteam = kind == kSteam;
    const auto loop = isSteam ? LevelSounds::BalloonHiss : LevelSounds::BalloonFill;
    // Silences the loop of the other sort at once. Otherwise it would go on for up to 0.75 seconds
    // when the balloon changes between steam and liquid.
    mLevel.sounds.pause(isSteam ? LevelSounds::BalloonFill : LevelSounds::BalloonHiss);
    // The pitch climbs as the balloon fills: half full gives 1.5.
    mLevel.sounds.setPitch(loop, 1 + balloon.getFillFraction());
    mLevel.sounds.keep(loop, 0.75f);
    mLevel.effects.add(LevelEffects::InFront, inColour(kFilling, kind), balloon.getMouth());
}

void ObjectReactions::balloonPopped(FluidBalloon& balloon, bool byFinger) {
    constexpr int kPop = 203, kSplash = 204, kHiss = 205, kGlop = 83;
    const auto play = [](int group, int amount, float volume) {   // the more fluid, the deeper the sound
        // Up to 10 drops give sound 0, 11 to 25 give sound 1, and more give sound 2.
        const int index = amount < 11 ? 0 : amount < 26 ? 1 : 2;
        Tessaro::SoundManager::getInstancePtr()->playSound(group, index, volume, 1);
    };
    // Steam and liquid are heard separately. With 30 drops, 8 of them steam, the pop uses sound 2,
    // the hiss sound 0 and the splash, for 22 drops, sound 1. An empty balloon only pops.
    const int held = int(balloon.getContents().size()), steam = balloon.countOfKind(kSteam);
    const bool hasMud = balloon.countOfKind(kMud) > 0;   // mud falls out in a lump
    play(kPop, held, hasMud ? 0.25f : 1);
    if (steam > 0)
        play(kHiss, steam, 1);
    if (held > steam)
        play(kSplash, held - steam, hasMud ? 0.5f : 1);
    if (hasMud)
        playLevelSound(kGlop);
    mLevel.effects.add(LevelEffects::InFront, kBurst, balloon.getWorldPosition2D());
    // The counts for the sounds are taken before this call, and the challenges hear of the pop
    // after it.
    balloon.releaseContents(mLevel.ground.fluid);
    mChallenges.onBalloonPopped(balloon, byFinger);
}

void ObjectReactions::balloonLetGo() {
    constexpr int kStretch = 200;
    playLevelSound(kStretch);
}

void ObjectReactions::windTurned(InteractiveObject& source, bool on) {
    if (source.isPowerup())   // it has its own sound
        return;
    // Stops at zero, so a wind that is turned off twice doesn't cancel the next one that is turned
    // on. With two winds, turning one off leaves 1, and the sound goes on.
    mWinds = std::max(mWinds + (on ? 1 : -1), 0);
    if (mWinds > 0)
        mLevel.sounds.start(LevelSounds::Fan);
    else
        mLevel.sounds.pause(LevelSounds::Fan);
}

// Now and then, a streak flies with the wind.
void ObjectReactions::windBlows(const InteractiveObject& source) {
    constexpr float kChance = 0.1f, kThickness = 0.3f, kAlong = 0.7f;
    Tessaro::Random& chance = Tessaro::Chance::show();
    // About one call in ten gets further, so the number of streaks depends on how often this is
    // called.
    if (source.isPowerup() || !source.wind().exists() || chance.uniform() >= kChance)
        return;
    // The second random number picks one of the rays across the source, so streaks don't all fly
    // along the same line.
    const auto [from, to] = source.wind().ray(source.shapes(), chance.uniform());
    const Vector2 way = (to - from).normalized();
    // Starts in the first 70 percent of the ray: at most 14 units along one that is 20 long.
    Tessaro::Particle* streak = mLevel.effects.spawn(
        LevelEffects::BehindObjects, kWindStreak, from + (to - from) * (kAlong * chance.uniform()),
        way * chance.between(0.15f, 0.3f), 1, chance.between(0.3f, 0.7f));
    if (!streak)
        return;
    streak->size = {chance.between(2, 5), kThickness};
    streak->angle = std::atan2(way.y, way.x) / Tessaro::kDegree;
    // Fading in and out take half the life each, so the streak is at its clearest for just a
    // moment in the middle.
    streak->fadeInTime = streak->fadeOutTime = streak->life / 2;
}

}
