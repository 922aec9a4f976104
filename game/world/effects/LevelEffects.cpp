/*
 * Keeps the flying pictures of a level in two particle pools of fixed size, one per plane, and
 * loads their textures. add() draws random values from a Puff and passes them to spawn(), which
 * other code may also call directly. step() moves both pools, with a pull downwards, and draw()
 * paints one plane at a time, so that objects can be drawn between the two. A particle holds just
 * the index of its texture, so the name table and EffectPicture must agree in their order.
 */
#include "game/world/effects/LevelEffects.h"

#include "engine/core/Random.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/TextureManager.h"

namespace Fluvo {

namespace {

constexpr int kBehindCapacity = 1000;
constexpr int kInFrontCapacity = 500;

// A row stands for last - first + 1 textures, and the rows before it fix its first index: 17
// crumbs put the rocks at 17, and 6 rocks put the poison bubble at 23. A row added in the middle
// shifts all later indices, so EffectPicture must change with it.
struct PictureNames {
    const char* prefix;
    int first = -1;   // -1: no number
    int last = -1;
};
// In the order of EffectPicture.
const PictureNames kPictureNames[] = {{"DIG_", 1, 17},
                                      {"part_rock_", 1, 6},
                                      {"Bubble_MURKY"},
                                      {"Bubble_SLUDGE"},
                                      {"STEAM_", 1, 3},
                                      {"STEAM_MURKY"},
                                      {"SPRAY_MURKY"},
                                      {"SPRAY_SLUDGE"},
                                      {"EXIT"},
                                      {"EXPLODE_BLAST"},
                                      {"Pulse_Pulse"},
                                      {"converter_water_", 0, 1},
                                      {"converter_poison_", 0, 1},
                                      {"converter_ooze_", 0, 1},
                                      {"converter_steam_", 0, 1},
                                      {"ember_", 0, 1},
                                      {"part_frost_", 1, 3},
                                      {"frost_glow"},
                                      {"poison_duck_", 0, 1},
                                      {"gift_particle_red_0", 1, 2},
                                      {"magic_puff"},
                                      {"magic_star_green"},
                                      {"magic_star_yellow"},
                                      {"part_cutrock_", 1, 5},
                                      {"part_cutrocksteam_", 1, 3},
                                      {"part_duckrush_sparkle_", 1, 1},
                                      {"wind_streak"},
                                      {"SPRAY_OOZE"},
                                      {"SPRAY_MUD"},
                                      {"button_drop"},
                                      {"duck_lost"}};

float within(Puff::Span span) { return Tessaro::Chance::show().between(span.low, span.high); }

// The pull goes to each slot up to and including the highest one; add() sets a mass of 1 on those
// whose Puff falls.
void pullDown(Tessaro::ParticleSystem& pool) {
    constexpr float kWeight = 10;
    for (int i = 0; i <= pool.getHighestIndex(); ++i)
        pool[i].force.y -= kWeight;
}

}

EffectPicture sprayOf(FluidType kind) {
    // In the order of FluidType. A type added without an entry here would get 0, which is kCrumbs.
    constexpr EffectPicture kSprays[kFluidTypeCount] = {kSteamPuffs, kWaterSpray, kPoisonSpray, kOozeSpray,
                                                        kMudSpray};
    return kSprays[kind];
}

LevelEffects::LevelEffects() {
    mPools[BehindObjects].init(kBehindCapacity);
    mPools[InFront].init(kInFrontCapacity);
    for (Tessaro::ParticleSystem& pool : mPools)
        pool.onStepped = pullDown;
    mPictures.reserve(kEffectPictures);
    for (const PictureNames& names : kPictureNames)
        for (int i = names.first; i <= names.last; ++i) {
            // A row without numbers passes here once, with i = -1, and its file name gets no
            // number.
            const std::string number = i < 0 ? "" : std::to_string(i);
            mPictures.push_back(Tessaro::TextureManager::getManager()->getTexture(
                "/Fluvo/Textures/" + (names.prefix + number) + ".png"));
        }
}

Tessaro::Particle* LevelEffects::spawn(Plane plane, int picture, Vector2 at, Vector2 perStep, float size,
                                       float life) {
    Tessaro::Particle* particle = mPools[plane].spawn();
    if (!particle)
        return nullptr;
    particle->launch(at, perStep);
    particle->size = {size, -size};   // the world's y points up
    particle->setLife(life);
    particle->textureIndex = picture;
    return particle;
}

void LevelEffects::add(Plane plane, const Puff& puff, Vector2 at) {
    Tessaro::Random& chance = Tessaro::Chance::show();
    // Drawn once for the whole Puff: with a chance of 0.15 and a count of 3, either three pictures
    // appear or none.
    if (chance.uniform() >= puff.chance)
        return;
    for (int i = 0; i < puff.count; ++i) {
        const Vector2 aside(within({-puff.spread, puff.spread}), within({-puff.spread, puff.spread}));
        Tessaro::Particle* particle =
            spawn(plane, puff.picture + chance.below(puff.pictures), at + aside,
                  {within(puff.x), within(puff.y)}, within(puff.size), within(puff.life));
        // The pool is full, so further pictures would be refused too.
        if (!particle)
            return;
        particle->fadeOutTime = puff.fadeOut;
        if (puff.turn != Puff::Upright)
            particle->angle = within({0, 360});
        if (puff.turn == Puff::Spinning)
            particle->spin = within({1.5f, 3.1f}) * (chance.below(2) ? 1.0f : -1.0f);
        if (puff.falls)
            particle->mass = particle->inverseMass = 1;
    }
}

void LevelEffects::add(Plane plane, std::span<const Puff> puffs, Vector2 at) {
    for (const Puff& puff : puffs)
        add(plane, puff, at);
}

void LevelEffects::addRing(Vector2 at, int count, EffectPicture spray, float perStep) {
    constexpr float kDrop = 1.6f, kCloud = 2.5f, kSeconds = 0.6f;
    for (int i = 0; i < count; ++i) {
        // Splits the full turn evenly: 8 pictures fly 45 degrees apart. With a count of 0 the loop
        // body, and so the division, is not reached.
        const float angle = float(i) * 2 * Tessaro::kPi / float(count);
        const Vector2 way(Tessaro::cosine(angle), Tessaro::sine(angle));
        // Nothing more is set on the particle, so the result isn't needed, and a full pool just
        // leaves gaps in the ring.
        spawn(BehindObjects, spray, at, way * perStep, spray == kSteamPuffs ? kCloud : kDrop, kSeconds);
    }
}

void LevelEffects::step(float dt) {
    for (Tessaro::ParticleSystem& pool : mPools)
        pool.step(dt);
}

void LevelEffects::draw(Tessaro::SpriteBatch& batch, Plane plane) const {
    mPools[plane].draw(batch, mPictures, {}, 1);
}

}
