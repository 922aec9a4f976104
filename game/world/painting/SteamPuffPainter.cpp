/*
 * Draws a faded curl on about one in nine steam particles, skipping those that come from a
 * character.
 */
#include "game/world/painting/SteamPuffPainter.h"

#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "game/ground/FluidSimulation.h"

namespace Fluvo {

SteamPuffPainter::SteamPuffPainter()
    : mCurl(Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/steam_curl.webp")) {}

void SteamPuffPainter::draw(Tessaro::SpriteBatch& batch, const FluidSimulation& fluid) const {
    constexpr int kOneIn = 9, kSizes = 4;
    constexpr float kSmallest = 2.6f, kGrowth = 0.5f, kStrength = 0.6f;
    fluid.forEach(kSteam, [&](int particle) {
        // Depends only on the index, not on chance, so a curl doesn't flicker while its particle
        // keeps its index.
        if (particle % kOneIn || fluid.fromCharacter(particle))
            return;
        // Sizes cycle through 2.6, 3.1, 3.6 and 4.1: particle 45 gives 45 / 9 = 5, 5 % 4 = 1, so
        // 3.1.
        const float size = kSmallest + kGrowth * float(particle / kOneIn % kSizes);
        batch.drawQuad(mCurl, {.centre = fluid.position(particle),
                               .size = {size, -size},
                               .color = Tessaro::faded({}, kStrength)});
    });
}

}
