#include "game/ground/Ground.h"

#include "engine/core/Logger.h"
#include "game/ground/SoilImage.h"

namespace Fluvo {

Ground::Ground(const SoilImage& image, const Playfield& field, float cellSize)
    : soil(image, cellSize), fluid(field.simulation), field(field) {
    fluid.setContactListener(&mReactions);
    int missing = 0;
    for (const SoilImage::Seed& seed : image.seeds)
        missing += fluid.addParticle(seed.kind, soil.grid().getCellCenter(seed.cell)) == kNoParticle;
    if (missing > 0)
        Tessaro::Logger::printf(
            "ODN", Tessaro::Logger::Warn,
            "The ground has %d drops of fluid too many. There is room for %d of each kind\n", missing,
            FluidSimulation::kCapacity);
}

void Ground::step(float dt) {
    fluid.update(dt);
    mWalls.catchFast();
    for (int pass = 0; pass < 2; ++pass) {
        fluid.separate();
        mWalls.run();
    }
}

}
