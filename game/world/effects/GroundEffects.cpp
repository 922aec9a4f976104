/*
 * Turns the events that a step of the ground left behind into pictures, sounds and calls to other
 * objects. Each event goes to the fluid fates, then through a table that picks its puffs, their
 * plane and a sound loop. One-off sounds, the challenges and the listener follow for a few types,
 * and fluid that left the level may get a splash. The events are cleared last, so run() answers
 * each of them once. Apart from its references, the object keeps just the time since the last
 * splash.
 */
#include "game/world/effects/GroundEffects.h"

#include "engine/core/Random.h"
#include "game/world/LevelParts.h"
#include "game/world/winning/FluidFate.h"
#include "game/world/winning/LevelChallenges.h"

namespace Fluvo {

namespace {

constexpr Puff kSteam = {.picture = kSteamPuffs,
                         .pictures = 3,
                         .size = {2, 4},
                         .life = {0.65f, 0.75f},
                         .x = {-0.05f, 0.05f},
                         .y = {0.15f, 0.25f},
                         .spread = 0.5f,
                         .turn = Puff::Spinning};
constexpr Puff kTwoSteams = {.picture = kSteamPuffs,
                             .pictures = 3,
                             .count = 2,
                             .size = {3, 4},
                             .life = {0.5f, 0.75f},
                             .x = {-0.15f, 0.15f},
                             .y = {0.125f, 0.25f},
                             .turn = Puff::Spinning};

constexpr Puff kBoiled[] = {kSteam};
constexpr Puff kDoused[] = {{.picture = kRockPieces,
                             .pictures = 6,
                             .size = {2, 3},
                             .life = {0.5f, 0.75f},
                             .x = {-0.1f, 0.1f},
                             .y = {0.05f, 0.1f},
                             .turn = Puff::AnyWay,
                             .falls = true},
                            kSteam};
constexpr Puff kGrown[] = {{.picture = kWaterSpray,
                            .size = {0.5f, 1},
                            .life = {0.9f, 1.1f},
                            .x = {-0.02f, 0.02f},
                            .y = {0, 0.05f},
                            .spread = 0.1f}};
constexpr Puff kDied[] = {{.picture = kPoisonBubble,
                           .size = {2, 3},
                           .life = {0.5f, 0.6f},
                           .x = {-0.1f, 0.1f},
                           .y = {0.025f, 0.125f}},
                          kSteam};
constexpr Puff kPetrified[] = {
    {.picture = kOozeBubble, .size = {2, 4}, .life = {0.5f, 0.6f}, .x = {-0.1f, 0.1f}, .y = {0.025f, 0.125f}},
    kTwoSteams};
constexpr Puff kBurnt[] = {{.picture = kCrumbs,
                            .pictures = 17,
                            .count = 3,
                            .size = {2, 2.5f},
                            .life = {0.6f, 0.7f},
                            .x = {-0.1f, 0.1f},
                            .y = {0, 0.1f},
                            .turn = Puff::AnyWay,
                            .falls = true}};
// A whole lake may turn to poison within a second, so only some of its drops show it.
constexpr Puff kPoisonWisp = {.picture = kPoisonSteam,
                              .chance = 0.15f,
                              .size = {1.5f, 3},
                              .life = {0.5f, 0.6f},
                              .x = {-0.15f, 0.15f},
                              .y = {0.125f, 0.25f}};
constexpr Puff kPoisonCloud = {.picture = kPoisonSteam,
                               .chance = 0.08f,
                               .size = {3, 4},
                               .life = {1.15f, 1.25f},
                               .y = {0.25f, 0.275f},
                               .spread = 0.5f};
constexpr Puff kPoisoned[] = {{.picture = kPoisonBubble,
                               .chance = 0.3f,
                               .size = {1, 2.8f},
                               .life = {0.5f, 0.6f},
                               .x = {-0.1f, 0.1f},
                               .y = {0.025f, 0.125f}},
                              kPoisonWisp,
                              kPoisonCloud};
constexpr Puff kAnnihilated[] = {
    {.picture = kOozeBubble, .size = {1, 3}, .life = {0.5f, 0.6f}, .x = {-0.1f, 0.1f}, .y = {0.025f, 0.125f}},
    {.picture = kWaterSpray,
     .size = {0.6f, 1.2f},
     .life = {0.5f, 0.6f},
     .x = {-0.15f, 0.15f},
     .y = {0.125f, 0.25f}},
    kSteam};
// One explosion asks for 21 to 23 pictures: 3 bubbles, 2 steams, 4 blasts and 12 crumbs, plus a
// wisp and a cloud by chance. The bubbles choose from two pictures, starting at kPoisonBubble, so
// kOozeBubble must stay right after it.
constexpr Puff kExploded[] = {{.picture = kPoisonBubble,
                               .pictures = 2,
                               .count = 3,
                               .size = {2, 3},
                               .life = {0.5f, 0.6f},
                               .x = {-0.1f, 0.1f},
                               .y = {0.025f, 0.125f}},
                              kPoisonWisp,
                              kTwoSteams,
                              kPoisonCloud,
                              {.picture = kBlast,
                               .count = 4,
                               .size = {6, 9},
                               .life = {0.15f, 0.5f},
                               .spread = 2.5f,
                               .turn = Puff::AnyWay,
                               .fadeOut = 0.15f},
                              {.picture = kCrumbs,
                               .pictures = 23,   // 17 crumbs, then 6 pieces of rock
                               .count = 12,
                               .size = {2, 3},
                               .life = {0.25f, 1},
                               .x = {-0.2f, 0.2f},
                               .y = {0, 0.3f},
                               .spread = 4,
                               .turn = Puff::AnyWay,
                               .falls = true}};

// What one type of event shows and plays. The span doesn't own its puffs, so it must point to
// tables that live on, like the constants above, and not to a local array.
struct Answer {
    std::span<const Puff> puffs;
    LevelEffects::Plane plane = LevelEffects::InFront;
    // -1 means no loop; run() tests for 0 or more before it casts this to a LevelSounds::Loop.
    int loop = -1;
    float seconds = 0;   // how long one event keeps the loop playing
    float rise = 0;      // what each event adds to the loop's pitch
};

// Types without a case, such as Dried or LeftBelow, get an empty answer with no puffs and no loop.
// run() and _splash() deal with those two by their type.
Answer answerTo(GroundEvent::Type type) {
    constexpr auto kInFront = LevelEffects::InFront, kBehind = LevelEffects::BehindObjects;
    switch (type) {
    case GroundEvent::Boiled:
        return {kBoiled, kInFront, LevelSounds::Sizzle, 0.3f};
    case GroundEvent::CoalDoused:
        return {kDoused, kInFront, LevelSounds::AlgaeDie, 0.25f, 0.001f};
    case GroundEvent::AlgaeGrew:
        return {kGrown, kBehind, LevelSounds::AlgaeGrow, 0.25f, 0.001f};
    case GroundEvent::AlgaeDied:
        return {kDied, kBehind, LevelSounds::AlgaeDie, 0.25f, 0.001f};
    case GroundEvent::AlgaePetrified:
        return {kPetrified, kInFront, LevelSounds::AlgaePetrify, 1, 0.05f};
    case GroundEvent::DirtBurnt:
        return {kBurnt};
    case GroundEvent::Poisoned:
        return {kPoisoned, kInFront, LevelSounds::PoisonMix, 0.75f};
    case GroundEvent::Muddied:
        return {{}, kInFront, LevelSounds::MudMix, 0.75f};
    case GroundEvent::Annihilated:
        return {kAnnihilated, kInFront, LevelSounds::OozeMix, 0.75f};
    case GroundEvent::Exploded:
        return {kExploded};
    default:
        return {};
    }
}

}

void GroundEffects::run(float dt) {
    mSinceSplash += dt;
    Ground& ground = mLevel.ground;
    for (const GroundEvent& event : ground.events) {
        mFates.add(event);
        const Answer answer = answerTo(event.type);
        mLevel.effects.add(answer.plane, answer.puffs, event.point);
        // Petrified algae take this way, with 1 second and a rise of 0.05. Boiled fluid has a rise
        // of 0 and takes the one below.
        if (answer.loop >= 0 && answer.rise > 0)
            mLevel.sounds.keepRising(LevelSounds::Loop(answer.loop), answer.seconds, answer.rise);
        else if (answer.loop >= 0)
            mLevel.sounds.keep(LevelSounds::Loop(answer.loop), answer.seconds);
        if (event.type == GroundEvent::CoalDoused)
            mLevel.sounds.playOneOf(LevelSounds::CoalHisses);
        if (event.type == GroundEvent::Dried)
            mLevel.sounds.playOneOf(LevelSounds::MudDries);
        if (event.type == GroundEvent::AlgaePetrified)
            mChallenges.onOozeTouchedAlgae(event.point);
        // Exploded has no loop in the table, so its sound is played here, once per event. The
        // listener is optional and may be null.
        if (event.type == GroundEvent::Exploded) {
            constexpr int kSoundOfSoil = 0;
            playLevelSound(kSoundOfSoil);
            mChallenges.onMixingExplosion();
            if (WorldListener* listener = mLevel.listener)
                listener->groundShook(false);
        }
        _splash(event);
    }
    // Without this, the next run() would answer the same events again. It must come after the
    // loop, which still refers to the events.
    ground.events.clear();
}

// Shows splashes where fluid leaves the level, but not for every drop.
void GroundEffects::_splash(const GroundEvent& event) {
    // Offset that moves the splash back into the level. On the right half, a drop that leaves
    // sideways at x = 20 gets its splash around x = 16.5; on the left half the shift is +3.5.
    // Events that aren't about leaving return without a splash.
    Vector2 inwards;
    if (event.type == GroundEvent::LeftSideways)
        inwards = {event.point.x > mLevel.ground.field.play.centre().x ? -3.5f : 3.5f, 1.5f};
    else if (event.type == GroundEvent::LeftBelow)
        inwards = {0, 3.5f};
    else if (event.type == GroundEvent::LeftAbove)
        inwards = {0, -3.5f};
    else
        return;
    // One drop in three gets a splash by chance. The others get one only if more than a second has
    // passed since the last, so the first drop after a quiet spell is sure to show.
    if (Tessaro::Chance::show().below(3) != 0 && mSinceSplash <= 1)
        return;
    // Later drops of the same run() now find 0 seconds here, so just the chance of one in three is
    // left to them.
    mSinceSplash = 0;
    constexpr Puff kSplash = {.picture = kExitSplash, .size = {5, 5}, .life = {0.4f, 0.6f}, .spread = 3};
    mLevel.effects.add(LevelEffects::BehindObjects, kSplash, event.point + inwards);
}

}
