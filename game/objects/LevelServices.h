#pragma once

#include "engine/core/AABB.h"
#include "game/ground/Material.h"

namespace Fluvo {

using Tessaro::AABB;
using Tessaro::Vector2;

class FluidSimulation;
class InteractiveObject;

struct RayHit {
    float distance = 0;
    Vector2 point;
    Vector2 normal;
    InteractiveObject* object = nullptr;   // null: soil
};

// All that the things in a level know of the world around them.
class LevelServices {
public:
    virtual ~LevelServices() = default;

    virtual FluidSimulation& fluid() = 0;
    virtual Material materialAt(Vector2 point) const = 0;
    virtual float cellSize() const = 0;
    virtual AABB cameraBounds() const = 0;

    // The first thing on the way that stops wind: an object, or soil that is not in `open`, at least
    // `minimum` away. Whoever asks, its parent, ducks and what lets wind through are passed over.
    virtual bool castWind(const InteractiveObject& asker, Vector2 from, Vector2 to, MaterialSet open,
                          float minimum, RayHit& hit) const = 0;
};

}
