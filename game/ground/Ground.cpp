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

// What keeps fluid out is thicker than half of the distance at which fluids react. So if it lies between two
// drops, it covers the point half-way.
bool Ground::areApart(Vector2 a, Vector2 b) const {
    constexpr float kThinnest = 1.3f;   // nothing solid fits between drops that are closer
    constexpr float kBump = 0.2f;       // fluids still touch across a bump of this height
    if ((b - a).lengthSquared() < kThinnest * kThinnest)
        return false;
    const Vector2 middle = lerp(a, b, 0.5f);
    const auto isInMoss = [&](Vector2 point) {
        return soil.contactAt(soil.grid().getCellAtPosition(point)) == Soil::Contact::Porous;
    };
    if (!soil.isOpen(middle, -kBump) && !(isInMoss(middle) && (isInMoss(a) || isInMoss(b))))
        return true;
    return things && things->isSolidAt(middle);
}

}
