#include "game/ground/Ground.h"

#include "game/ground/SoilImage.h"

namespace Fluvo {

Ground::Ground(const SoilImage& image, const Playfield& field, float cellSize)
    : soil(image, cellSize), fluid(field.simulation), field(field) {
    fluid.setContactListener(&mReactions);
    for (const SoilImage::Seed& seed : image.seeds)
        fluid.addParticle(seed.kind, soil.grid().getCellCenter(seed.cell));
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
