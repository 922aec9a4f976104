#pragma once

namespace Fluvo {

class StarSeed;
class World;
struct DuckEvent;

// How a level answers what its ducks do. They are what the player came for, so it is never silent.
class DuckReactions {
public:
    explicit DuckReactions(World& world) : mWorld(world) {}

    void duckDid(const DuckEvent& event);

private:
    void _duckDrank(const DuckEvent& event);
    void _duckEnded(const DuckEvent& event);
    void _duckTravelled(const DuckEvent& event);
    int _placeInMelody(const StarSeed& note) const;

    World& mWorld;
};

}
