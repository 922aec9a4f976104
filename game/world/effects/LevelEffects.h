#pragma once

#include "engine/scene/ParticleSystem.h"
#include "game/data/Kinds.h"

#include <span>
#include <string>

namespace Fluvo {

using Tessaro::Vector2;

// The small pictures that fly about in a level, such as crumbs, bubbles, steam and stars. Each value is the
// index of an effect's first picture in LevelEffects::pictures(). Puff::pictures says how many there are.
enum EffectPicture {
    kCrumbs = 0,
    kRockPieces = 17,
    kPoisonBubble = 23,
    kOozeBubble = 24,
    kSteamPuffs = 25,
    kPoisonSteam = 28,
    kPoisonSpray = 29,
    kWaterSpray = 30,
    kExitSplash = 31,
    kBlast = 32,
    kPulse = 33,
    kEmbers = 42,
    kFrost = 44,
    kGlow = 47,
    kGiftPieces = 50,
    kRing = 52,
    kGreenStar = 53,
    kYellowStar = 54,
    kCutRock = 55,
    kCutRockSteam = 60,
    kRushSparkle = 63,
    kWindStreak = 64,
    kOozeSpray = 65,
    kMudSpray = 66,
    kWantedDrop = 67,
    kLostDuck = 68,
    kEffectPictures = 69
};

EffectPicture sprayOf(FluidType kind);

// One or more pictures of a kind. Where there is a Span, each picture gets a random value from it. Units are
// those of the world, times are in seconds, but speeds are per step.
struct Puff {
    struct Span {
        float low, high;
    };
    enum Turn { Upright, AnyWay, Spinning };

    int picture;
    int pictures = 1;   // number of pictures to choose from
    int count = 1;
    float chance = 1;
    Span size = {1, 1};
    Span life = {1, 1};
    Span x = {0, 0};   // speed
    Span y = {0, 0};
    float spread = 0;   // largest distance from the point at the start, on each axis
    Turn turn = Upright;
    bool falls = false;
    float fadeOut = 0.5f;
};

class LevelEffects {
public:
    // Both are in front of the soil. What the soil should hide needs a painter, such as FluidBubblePainter.
    enum Plane { BehindObjects, InFront };

    LevelEffects();

    void add(Plane plane, const Puff& puff, Vector2 at);
    void add(Plane plane, std::span<const Puff> puffs, Vector2 at);
    // For effects that a Puff can't describe. Returns null if there are too many pictures already.
    Tessaro::Particle* spawn(Plane plane, int picture, Vector2 at, Vector2 perStep, float size, float life);

    // Drops or puffs of steam that fly away in all directions.
    void addRing(Vector2 at, int count, EffectPicture spray, float perStep);

    void step(float dt);
    void draw(Tessaro::SpriteBatch& batch, Plane plane) const;
    const std::vector<Tessaro::SharedPtr<Tessaro::Texture>>& pictures() const { return mPictures; }

private:
    Tessaro::ParticleSystem mPools[2];
    std::vector<Tessaro::SharedPtr<Tessaro::Texture>> mPictures;
};

}
