#include "game/world/SteamPuffPainter.h"

#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "game/ground/FluidSimulation.h"

namespace Fluvo {

SteamPuffPainter::SteamPuffPainter() {
    for (const char* name : {"STEAM_1", "STEAM_2", "STEAM_3"})
        mPictures.push_back(Tessaro::TextureManager::getManager()->getTexture(
            std::string("/Fluvo/Textures/") + name + ".png"));
}

void SteamPuffPainter::draw(Tessaro::SpriteBatch& batch, const FluidSimulation& fluid) const {
    constexpr int kOneIn = 8, kSizes = 5;
    constexpr float kSmallest = 3, kGrowth = 0.45f, kStrength = 0.42f;
    fluid.forEach(kSteam, [&](int particle) {
        if (particle % kOneIn || fluid.fromCharacter(particle))
            return;
        const int which = particle / kOneIn;
        const float size = kSmallest + kGrowth * float(which % kSizes);
        const Vector2 place = fluid.position(particle);
        batch.drawQuad(mPictures[std::size_t(which) % mPictures.size()],
                       {.centre = place,
                        .size = {size, -size},
                        .color = Tessaro::faded({}, kStrength),
                        .angle = float(which) + 0.1f * place.x});   // it rolls along
    });
}

}
