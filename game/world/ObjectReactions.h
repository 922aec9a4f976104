#pragma once

#include "engine/core/Vector2.h"
#include "game/data/Kinds.h"
#include "game/ground/Material.h"

namespace Fluvo {

using Tessaro::Vector2;

class InteractiveObject;
class Spout;
class World;
struct DuckEvent;

// How a level answers what its things do: with sounds, sparks, holes in the soil, and a word to the referee.
class ObjectReactions {
public:
    explicit ObjectReactions(World& world) : mWorld(world) {}

    void fluidPoured(const Spout& spout, FluidType kind, Vector2 at);
    void duckDid(const DuckEvent& event);

    // Clears soil, rock and all, throws fluid about and hits the things around. What lies between the two
    // radii is only near enough to explode as well.
    void explode(Vector2 at, float radius, float power, float farRadius, const InteractiveObject* source);
    void blastObjects(Vector2 at, float radius, float farRadius, const InteractiveObject* source);

private:
    MaterialSet _breakable() const;
    void _duckDrank(const DuckEvent& event);
    void _duckEnded(const DuckEvent& event);
    void _duckTravelled(const DuckEvent& event);

    World& mWorld;
};

}
