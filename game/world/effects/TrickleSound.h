#pragma once

namespace Fluvo {

class FluidSimulation;
class LevelSounds;

// Plays the sound of fluid that runs through the soil while no spout pours.
class TrickleSound {
public:
    TrickleSound(const FluidSimulation& fluid, LevelSounds& sounds) : mFluid(fluid), mSounds(sounds) {}
    void update(float dt);

private:
    int _countFalling() const;

    const FluidSimulation& mFluid;
    LevelSounds& mSounds;
    float mSinceLook = 0;
};

}
