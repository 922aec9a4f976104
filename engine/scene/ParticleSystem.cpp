/*
 * Holds a fixed pool of particles, moves them and draws them. spawn() takes an index from mFree
 * and killParticle() gives it back; the loops run up to mHighestIndex and must skip dead particles
 * in between. step() keeps no separate speed but takes it from position and previousPosition, so
 * code that moves a particle by setting only its position also changes its speed.
 */
#include "engine/scene/ParticleSystem.h"

#include "engine/core/Assert.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"

#include <algorithm>
#include <cmath>

namespace Tessaro {

namespace {

Vector2 rotated(Vector2 v, float degrees) {
    if (degrees == 0)
        return v;
    float s = sine(degrees * kDegree), c = cosine(degrees * kDegree);
    return {v.x * c - v.y * s, v.y * c + v.x * s};
}

}

void ParticleSystem::init(int capacity) {
    mParticles.assign(capacity, {});
    mFree.resize(capacity);
    // Filled backwards so that spawn(), which takes the last entry, hands out low indices first
    // and the loops stay short: a capacity of 3 gives 2, 1, 0.
    for (int i = 0; i < capacity; ++i)
        mFree[i] = capacity - 1 - i;
    mHighestIndex = -1;
    mLiveCount = 0;
}

Particle* ParticleSystem::spawn() {
    if (mFree.empty())
        return nullptr;
    int index = mFree.back();
    mFree.pop_back();
    mHighestIndex = std::max(mHighestIndex, index);
    ++mLiveCount;
    mParticles[index] = {};
    mParticles[index].alive = true;
    return &mParticles[index];
}

void ParticleSystem::killParticle(int index) {
    TESSARO_ASSERT(index >= 0 && index < getCapacity());
    // Killing twice must not put the index into mFree twice, or two particles would share it.
    if (!mParticles[index].alive)
        return;
    mParticles[index].alive = false;
    mFree.push_back(index);
    --mLiveCount;
    // Stops at 0 even if that particle is dead, so index 0 needs the check for `alive` as well.
    while (mHighestIndex > 0 && !mParticles[mHighestIndex].alive)
        --mHighestIndex;
}

void ParticleSystem::step(float dt) {
    const float frames = dt * Particle::kRate;
    // The powers make the damping independent of the frame rate: with a retention of 0.9, a step
    // of 1/30 second is 2 frames and leaves 0.81.
    const float spinLeft = std::pow(spinFactor, frames), speedLeft = std::pow(retention, frames);
    for (int i = 0; i <= mHighestIndex; ++i) {
        Particle& p = mParticles[i];
        if (!p.alive)
            continue;
        // Endless particles have a life of -1 and so never get in here.
        if (p.life > 0) {
            p.life -= dt;
            if (p.life <= 0) {
                killParticle(i);
                continue;
            }
        }
        p.spin *= spinLeft;
        p.angle += p.spin * frames;
        if (p.forceFactor != 0)
            p.force += rotated(p.velocity, p.forceAngle) * p.forceFactor;
        // Force times inverseMass times dt is a change per second, and kRate turns it into one per
        // 1/60 second. A force of 120 on mass 1 for 1/60 second adds 2 per second.
        const Vector2 speed =
            (p.position - p.previousPosition) * speedLeft + p.force * (p.inverseMass * dt / Particle::kRate);
        // launch() sets previousPosition one 1/60 second back, not to the old position. The
        // difference thus remains a speed per 1/60 second for any dt.
        p.launch(p.position + speed * frames, speed);
        p.velocity = speed * Particle::kRate;
        p.force = {};
    }
    // Forces are already cleared here, so those that the callback adds count in the next step.
    if (onStepped)
        onStepped(*this);
}

namespace {

std::uint8_t scaled(std::uint8_t channel, float factor) {
    // Clamped before the cast, because converting a float outside the range of the type is
    // undefined.
    return std::uint8_t(std::clamp(channel * factor, 0.f, 255.f));
}

Color scaled(Color color, float factor) {
    return {scaled(color.r, factor), scaled(color.g, factor), scaled(color.b, factor),
            scaled(color.a, factor)};
}

Color colorAtAge(const Particle& p, Color base) {
    float age = p.totalLife - p.life;
    if (p.fadeInTime > 0 && age < p.fadeInTime)
        return scaled(scaled(base, std::max(age / p.fadeInTime, 0.f)), p.colorFactor);
    if (p.fadeOutTime == 0)
        return base;
    // life / fadeOutTime may exceed 1, which makes up for a low colorFactor.
    return scaled(scaled(base, p.colorFactor), p.life / p.fadeOutTime);
}

}

void ParticleSystem::draw(SpriteBatch& batch, const std::vector<SharedPtr<Texture>>& textures, Color color,
                          int layer) const {
    drawScaled(batch, textures, color, layer, true, 1);
}

void ParticleSystem::drawScaled(SpriteBatch& batch, const std::vector<SharedPtr<Texture>>& textures,
                                Color color, int layer, bool fade, float sizeFactor) const {
    for (int i = 0; i <= mHighestIndex; ++i) {
        const Particle& p = mParticles[i];
        if (!p.alive)
            continue;
        TESSARO_ASSERT(p.textureIndex >= 0 && p.textureIndex < int(textures.size()));
        bool mortal = p.life != -1;
        // Endless particles have no age to fade by; their life of -1 would give a negative factor.
        Color now = !mortal ? scaled(color, p.colorFactor) : fade ? colorAtAge(p, color) : color;
        batch.drawQuad(textures[p.textureIndex], {.centre = p.position + rotated(p.drawOffset, p.angle),
                                                  .size = p.sizeNow() * sizeFactor,
                                                  .color = now,
                                                  .angle = p.angle * kDegree,
                                                  .layer = layer});
    }
}

}
