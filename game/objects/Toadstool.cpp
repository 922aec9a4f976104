/*
 * Collects the water drops that touch the object and turns them into poison in its next update,
 * which also tells the level where each change happened.
 */
#include "game/objects/Toadstool.h"

#include "game/objects/LevelServices.h"
#include "game/objects/Prospects.h"

namespace Fluvo {

Toadstool::Toadstool(Vector2 position, Vector2 scale, float angle)
    : InteractiveObject(ObjectType::Toadstool, position, scale, angle) {}

bool Toadstool::handleParticle(FluidSimulation& fluid, int particle, int) {
    // Other fluids are ignored, so poison isn't queued again.
    if (fluid.kindOf(particle) == kWater)
        mTouched.push_back(fluid.refTo(particle));
    return false;
}

void Toadstool::addProspects(Prospects& prospects) const { addConversion(prospects, kWater, kPoison); }

void Toadstool::update(float dt) {
    InteractiveObject::update(dt);
    // By now, another object may have taken or poisoned the drop.
    if (mLevel)
        for (const ParticleRef& drop : mTouched)
            if (mLevel->fluid().isAlive(drop)) {
                mLevel->fluidTurned(kWater, kPoison, mLevel->fluid().position(drop.particle));
                mLevel->fluid().convertParticle(drop.particle, kPoison);
            }
    // Cleared even without a level, so that no reference is tried again in a later step.
    mTouched.clear();
}

}
