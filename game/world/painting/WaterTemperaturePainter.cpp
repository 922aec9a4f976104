#include "game/world/painting/WaterTemperaturePainter.h"

#include "engine/core/Random.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"

#include <algorithm>
#include <utility>

namespace Fluvo {
namespace {

constexpr int kMostWisps = 40;
constexpr float kWispsPerSecond = 0.5f;   // for each drop
constexpr float kBetweenWisps = 4;
constexpr float kWispSpeed = 3.5f, kWispLife = 1.3f;
constexpr Vector2 kWispSize = {2, 4};

constexpr float kBetweenIce = 4;
constexpr float kIceSize = 2;
constexpr float kCrowd = 3;   // smallest particle that carries ice, in units

}

WaterTemperaturePainter::WaterTemperaturePainter() : mWisps(kMostWisps) {
    Tessaro::TextureManager& textures = *Tessaro::TextureManager::getManager();
    mWisp = {textures.getTexture("/Fluvo/Textures/water_wisp.webp")};
    mIce = textures.getTexture("/Fluvo/Textures/water_ice.webp");
}

void WaterTemperaturePainter::update(const FluidSimulation& fluid, float dt) {
    Tessaro::Random& chance = Tessaro::Chance::show();
    fluid.forEach(kWater, [&](int drop) {
        if (fluid.temperature(drop) > 0 && !fluid.fromCharacter(drop) &&
            chance.uniform() < kWispsPerSecond * dt)
            _rise(fluid, fluid.position(drop));
    });
    mWisps.step(dt);
    _freeze(fluid);
}

// Gives ice to some cold drops, so that there is ice near each of them. So players also see the last cold
// drops in hot water.
void WaterTemperaturePainter::_freeze(const FluidSimulation& fluid) {
    const auto isFarFromIce = [&](int drop, float reach) {
        return std::none_of(mIcy.begin(), mIcy.end(), [&](const ParticleRef& icy) {
            return distance(fluid.position(icy.particle), fluid.position(drop)) < reach;
        });
    };
    for (const ParticleRef& icy : std::exchange(mIcy, {}))   // keeps it while it drifts
        if (fluid.isAlive(icy) && isFarFromIce(icy.particle, kBetweenIce / 2))
            mIcy.push_back(icy);
    fluid.forEach(kWater, [&](int drop) {
        if (fluid.temperature(drop) < 0 && fluid.size(drop) >= kCrowd && !fluid.fromCharacter(drop) &&
            isFarFromIce(drop, kBetweenIce))
            mIcy.push_back(fluid.refTo(drop));
    });
}

void WaterTemperaturePainter::_rise(const FluidSimulation& fluid, Vector2 from) {
    for (int i = 0; i <= mWisps.getHighestIndex(); ++i)
        if (mWisps[i].alive && distance(mWisps[i].position, from) < kBetweenWisps)
            return;
    Tessaro::Particle* wisp = mWisps.spawn();
    if (!wisp)
        return;
    Tessaro::Random& chance = Tessaro::Chance::show();
    wisp->launch(from, -fluid.getGravityDirection() * (kWispSpeed / Tessaro::Particle::kRate));
    wisp->size = wisp->startSize =
        wisp->endSize = {chance.below(2) ? kWispSize.x : -kWispSize.x, -kWispSize.y};
    wisp->setLife(kWispLife);
    wisp->fadeInTime = 0.3f;
    wisp->fadeOutTime = 0.6f;
}

void WaterTemperaturePainter::draw(Tessaro::SpriteBatch& batch, const FluidSimulation& fluid) const {
    for (const ParticleRef& icy : mIcy)
        if (fluid.isAlive(icy))
            batch.drawQuad(
                mIce, {.centre = fluid.position(icy.particle), .size = {kIceSize, -kIceSize}, .layer = 0});
    mWisps.draw(batch, mWisp, {}, 0);
}

}
