/*
 * Draws a quad of one pale colour over every eighth steam particle, sized by its number, at the
 * place where the simulation has it at that moment.
 */
#include "game/world/SteamPuffPainter.h"

#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "game/ground/FluidSimulation.h"

namespace Fluvo {

SteamPuffPainter::SteamPuffPainter()
    : mPuff(Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/water_alpha.webp")) {}

void SteamPuffPainter::draw(Tessaro::SpriteBatch& batch, const FluidSimulation& fluid) const {
    constexpr int kOneIn = 8, kSizes = 5;
    constexpr float kSmallest = 5, kGrowth = 0.8f, kStrength = 0.55f;
    constexpr Tessaro::Color kBright = {0xfc, 0xec, 0xce};
    fluid.forEach(kSteam, [&](int particle) {
        // Particles that came from the character get no light.
        if (particle % kOneIn || fluid.fromCharacter(particle))
            return;
        // Particle 24 gives 24 / 8 % 5 = 3, so its size is 5 + 0.8 * 3 = 7.4.
        const float size = kSmallest + kGrowth * float(particle / kOneIn % kSizes);
        batch.drawQuad(mPuff, {.centre = fluid.position(particle),
                               .size = {size, size},
                               .color = Tessaro::faded(kBright, kStrength)});
    });
}

}
