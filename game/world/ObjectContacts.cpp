#include "game/world/ObjectContacts.h"

#include "game/world/LevelObjects.h"

#include <algorithm>

namespace Fluvo {
namespace {

// False for objects that let fluid in or through. Also false for taps: they are solid, but so thick that
// fluids on both sides never react.
bool keepsFluidOut(const InteractiveObject& object) {
    const ObjectType type = object.getType();
    return object.collidesWithFluids() && object.shapes().count() > 0 && type != ObjectType::Algae &&
           type != ObjectType::Collectible && type != ObjectType::Duck && type != ObjectType::Spout &&
           type != ObjectType::Toadstool;
}

}

void ObjectContacts::findWalls() {
    mWalls.clear();
    for (const auto& object : mObjects.all())
        if (keepsFluidOut(*object))
            mWalls.push_back(object.get());
}

bool ObjectContacts::isSolidAt(Vector2 point) const {
    constexpr float kSkin = 0.1f;   // what lies on an object isn't inside
    return std::any_of(mWalls.begin(), mWalls.end(), [&](const InteractiveObject* object) {
        const ObjectShapes& shapes = object->shapes();
        const int shape = shapes.bounds().contains(point) ? shapes.findContaining(point) : -1;
        return shape >= 0 && shape != object->wind().shape() &&
               nearestOnOutline(shapes.world(shape), point).distance > kSkin;
    });
}

void ObjectContacts::run() {
    _offerFluid();
    _letTravellersThrough();
}

// A travelling duck sets off the bombs on its way. If it drills through rock, it also breaks ice.
void ObjectContacts::_letTravellersThrough() {
    for (const auto& duck : mObjects.specialDucks()) {
        if (!duck || duck->getKind() != StarSeed::Traveller)
            continue;
        for (const auto& object : mObjects.all()) {
            const ObjectType type = object->getType();
            const bool isIce = type == ObjectType::IcyHot || type == ObjectType::IcyHotPoison ||
                               type == ObjectType::IcyHotOoze;
            if ((type == ObjectType::Bomb || (isIce && duck->travel().isCuttingRock())) &&
                !object->isRemovalRequested() && duck->overlaps(*object))
                object->blasted(true);
        }
    }
}

// Offers each particle inside an object to it, even if another object takes the particle in this step.
void ObjectContacts::_offerFluid() {
    FluidSimulation& fluid = mGround.fluid;
    mTaken.clear();
    for (const auto& object : mObjects.all()) {
        const AABB box = object->shapes().bounds();
        if (!object->collidesWithFluids() || object->shapes().count() == 0)
            continue;
        mNear.clear();
        fluid.findIn(box, mNear);
        for (const int particle : mNear) {
            const Vector2 position = fluid.position(particle);
            if (!fluid.isAlive(particle) || !box.contains(position))
                continue;
            const int shape = object->shapes().findContaining(position);
            if (shape >= 0 && object->handleParticle(fluid, particle, shape))
                mTaken.push_back(fluid.refTo(particle));
        }
    }
    for (const ParticleRef& taken : mTaken)
        if (fluid.isAlive(taken))
            fluid.removeParticle(taken.particle);
}

}
