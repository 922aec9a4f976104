#include "game/world/painting/WaterTemperaturePainter.h"

#include "engine/core/Random.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "game/ground/FluidSimulation.h"

namespace Fluvo {
namespace {

constexpr int kMostWisps = 40;
constexpr float kWispsPerSecond = 0.5f;   // for each drop
constexpr float kBetweenWisps = 4;
constexpr float kWispSpeed = 3.5f, kWispLife = 1.3f;
constexpr Vector2 kWispSize = {2, 4};

constexpr int kDropsPerIce = 9;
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
    fluid.forEach(kWater, [&](int drop) {
        if (drop % kDropsPerIce == 0 && fluid.temperature(drop) < 0 && fluid.size(drop) >= kCrowd &&
            !fluid.fromCharacter(drop))
            batch.drawQuad(mIce, {.centre = fluid.position(drop), .size = {kIceSize, -kIceSize}, .layer = 0});
    });
    mWisps.draw(batch, mWisp, {}, 0);
}

}
