/*
 * Keeps up to 100 short-lived bubble sprites in step with the fluid simulation, which it only
 * reads. Each update first sums the particles' velocities and counts their kinds per grid cell,
 * and the steps for drifting and rising then work from these sums, so the survey must come first.
 * Colliding particles add more bubbles from the same pool, and the particle system moves them all
 * last, after the forces are set.
 */
#include "game/world/painting/FluidBubblePainter.h"

#include "engine/core/Random.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/TextureManager.h"
#include "game/ground/FluidKind.h"

namespace Fluvo {
namespace {

constexpr int kMost = 100;
constexpr float kSecondsBetweenRises = 0.37f;
constexpr float kCell = 4;
constexpr float kBuoyancy = 8, kWobble = 6;

// A bubble's textureIndex is an index both here, to learn its fluid, and in mTextures, so the two
// must keep the same order.
constexpr struct {
    const char* file;
    FluidType kind;
} kTextures[] = {
    {"part_water_bubble_1.webp", kWater},      {"part_water_bubble_2.webp", kWater},
    {"part_water_bubble_3.webp", kWater},      {"particles_poison_bubble.png", kPoison},
    {"particles_poison_outline.png", kPoison},
};

// First and last index in kTextures of a fluid's bubbles: for splashes, and for bubbles that rise by
// themselves.
struct Bubbling {
    int splash[2];
    int rising[2];
};
constexpr Bubbling kWaterBubbles = {{0, 2}, {1, 2}}, kPoisonBubbles = {{3, 4}, {3, 4}};

// Every kind but poison gets water's bubbles. Those would burst at once in another fluid, because
// _drift looks for particles of the texture's kind.
const Bubbling& bubblesOf(FluidType kind) { return kind == kPoison ? kPoisonBubbles : kWaterBubbles; }

// Both ends count: {1, 2} gives 1 + below(2), so 1 or 2.
int anyOf(const int (&range)[2]) { return range[0] + Tessaro::Chance::show().below(range[1] - range[0] + 1); }

}

FluidBubblePainter::FluidBubblePainter(const AABB& bounds)
    : mGrid(bounds.min, int(bounds.size().x / kCell), int(bounds.size().y / kCell), bounds.size().x,
            bounds.size().y),
      mCells(std::size_t(mGrid.count())), mBubbles(kMost) {
    for (const auto& texture : kTextures)
        mTextures.push_back(Tessaro::TextureManager::getManager()->getTexture(
            std::string("/Fluvo/Textures/") + texture.file));
}

void FluidBubblePainter::update(const FluidSimulation& fluid, float dt) {
    _survey(fluid);
    _drift(fluid);
    // Adding the interval, rather than setting it, keeps the remainder: with 0.1 s left and a dt
    // of 0.12, the next wait is 0.35 s.
    if ((mSecondsToRise -= dt) <= 0) {
        mSecondsToRise += kSecondsBetweenRises;
        _rise();
    }
    _splash(fluid, dt);
    mBubbles.step(dt);
}

void FluidBubblePainter::_survey(const FluidSimulation& fluid) {
    // Cell() also zeroes the counts, which have no initializer of their own.
    std::fill(mCells.begin(), mCells.end(), Cell());
    fluid.forEach([&](int particle) {
        Cell& cell = _cellAt(fluid.position(particle));
        cell.speed += fluid.velocity(particle);
        ++cell.count[fluid.kindOf(particle)];
    });
}

// A bubble that has left its fluid bursts.
void FluidBubblePainter::_drift(const FluidSimulation& fluid) {
    // The box is only a first choice: a particle at an offset of (1, 1) lies in it, but is 1.41
    // away and doesn't count.
    constexpr Vector2 near(1.2f, 1.2f);
    for (int i = 0; i <= mBubbles.getHighestIndex(); ++i) {
        Tessaro::Particle& bubble = mBubbles[i];
        if (!bubble.alive)
            continue;
        const Cell& cell = _cellAt(bubble.position);
        mNear.clear();
        fluid.findIn(AABB(bubble.position - near, bubble.position + near), mNear);
        const bool isInside = std::any_of(mNear.begin(), mNear.end(), [&](int particle) {
            return fluid.kindOf(particle) == kTextures[bubble.textureIndex].kind &&
                   distance(fluid.position(particle), bubble.position) < near.x;
        });
        // Without the test of life, a bubble outside would be set back to 0.1 s in each update and
        // never end.
        if (!isInside && bubble.life > 0.1f)
            bubble.life = bubble.fadeOutTime = 0.1f;
        // The speed is a sum, not a mean, so dense fluid pushes harder: ten particles at speed 1
        // give a force of 5.
        bubble.force += cell.speed * 0.5f;
        if (bubble.flag)
            bubble.force += Vector2(Tessaro::sine(2 * bubble.life) * kWobble, kBuoyancy);
    }
}

void FluidBubblePainter::_rise() {
    constexpr float kChance = 0.04f;
    Tessaro::Random& chance = Tessaro::Chance::show();
    for (int i = 0; i < mGrid.count(); ++i) {
        const Cell& cell = mCells[std::size_t(i)];
        int kind = 0, all = 0;
        for (int other = 0; other < kFluidTypeCount; ++other) {
            all += cell.count[other];
            // On a tie, the later kind wins. An empty cell ends with a count of 0 and is skipped
            // below, so `all` is never 0 in the division.
            kind = cell.count[other] >= cell.count[kind] ? other : kind;
        }
        if (!kFluidKinds[kind].splashes || cell.count[kind] <= 2 || chance.uniform() >= kChance)
            continue;
        Tessaro::Particle* bubble = mBubbles.spawn();
        // With no bubble free, the remaining cells would get none either.
        if (!bubble)
            return;
        const Vector2 aside(float(chance.below(3) - 1), float(chance.below(3) - 1));
        // Starts at twice the mean velocity of the cell's particles.
        bubble->launch(mGrid.getCellCenter(mGrid.cellOf(i)) + aside * (kCell / 2),
                       cell.speed * (2 / float(all) / Tessaro::Particle::kRate));
        const float size = chance.between(0.6f, 2);
        bubble->size = bubble->startSize = bubble->endSize = {size, -size};
        bubble->mass = bubble->inverseMass = 1;
        bubble->setLife(chance.between(2, 5));
        bubble->fadeInTime = bubble->fadeOutTime = 0.5f;
        bubble->textureIndex = anyOf(bubblesOf(FluidType(kind)).rising);
        bubble->flag = true;
    }
}

void FluidBubblePainter::_splash(const FluidSimulation& fluid, float dt) {
    constexpr float kFast = 6;
    constexpr float kSplashesPerSecond = 1.8f;   // for each particle while it collides
    Tessaro::Random& chance = Tessaro::Chance::show();
    mClashing.clear();
    fluid.findClashing(kFast, mClashing);
    for (int particle : mClashing) {
        // Scaling by dt makes the rate independent of the frame rate: at 60 frames per second, the
        // chance is 0.03 per frame.
        if (!kFluidKinds[fluid.kindOf(particle)].splashes || chance.uniform() >= kSplashesPerSecond * dt)
            continue;
        Tessaro::Particle* drop = mBubbles.spawn();
        if (!drop)
            return;
        drop->launch(fluid.position(particle), fluid.velocity(particle) / Tessaro::Particle::kRate);
        const float size = chance.between(0.6f, 1.4f);
        drop->size = drop->startSize = {size, -size};
        drop->mass = drop->inverseMass = 1;
        drop->setLife(chance.between(0.4f, 1.5f));
        drop->fadeOutTime = 0.5f;
        drop->textureIndex = anyOf(bubblesOf(fluid.kindOf(particle)).splash);
        drop->flag = true;
    }
}

void FluidBubblePainter::draw(Tessaro::SpriteBatch& batch) const { mBubbles.draw(batch, mTextures, {}, 0); }

}
