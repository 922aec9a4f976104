#pragma once

namespace Fluvo {

class World;
struct GroundEvent;

// How a level answers what soil and fluids do to each other.
class GroundEffects {
public:
    explicit GroundEffects(World& world) : mWorld(world) {}

    void run(float dt);   // reads the events of the last step, and clears them

private:
    void _splash(const GroundEvent& event);

    World& mWorld;
    float mSinceSplash = 0;
};

}
