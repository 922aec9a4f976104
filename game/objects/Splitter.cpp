#include "game/objects/Splitter.h"

#include "engine/core/Trigonometry.h"
#include "game/ground/FluidSimulation.h"
#include "game/objects/LevelServices.h"

namespace Fluvo {

// Polygon 0 is the intake. Fluid flows through polygons 1 and 2, which are solid in other spouts.
bool Splitter::handleParticle(FluidSimulation& fluid, int particle, int shape) {
    if (shape == 1 || shape == 2)
        return false;
    Spout* target = pickTarget();
    const FluidType kind = fluid.kindOf(particle);
    if (!target || !target->queueParticles(kind, 1, fluid.temperature(particle)))
        return false;
    const float height = getLocalScale2D().y;
    const Vector2 below(Tessaro::sine(getLocalAngle()) * height, -Tessaro::cosine(getLocalAngle()) * height);
    mLevel->fluidPoured(*this, kind, getWorldPosition2D() + below);
    return true;
}

}
