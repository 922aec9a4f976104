#pragma once

#include "engine/core/Vector2.h"
#include "game/ground/FluidSimulation.h"

#include <array>

namespace Tessaro {
class Node;
class PropertyList;
}

namespace Fluvo {

using Tessaro::Vector2;

// Where and how fluid leaves a spout.
class SpoutMouth {
public:
    void readProperties(const Tessaro::PropertyList& properties);

    Vector2 position(const Tessaro::Node& spout, float beyond = 0) const;   // in the world
    Vector2 aim(const Tessaro::Node& spout) const;                          // of length 1
    float speed() const { return mSpeed; }                                  // units a second
    bool sweeps() const { return mSweepWidth > 0; }
    Vector2 offset() const { return mOffset; }   // in the spout's own space

    // Sends out one drop. Returns kNoParticle if there is no room for it.
    int emit(const Tessaro::Node& spout, FluidSimulation& fluid, FluidType kind, float temperature, float dt);

private:
    // Both return how far beside the middle of the mouth the next drop comes out.
    float _nextSweep();
    float _nextWaver();
    void _makeRoom(FluidSimulation& fluid, Vector2 point) const;

    Vector2 mOffset;
    bool mWaversRight = false;
    float mAngle = 0;            // radians, relative to the spout's own
    float mAngleVariation = 0;   // the largest random change in both directions
    float mOffsetVariation = 0;
    float mSpeed = 1;   // units a second
    float mSweepWidth = 0;
    int mSweepSteps = 5;
    int mSweepStep = 0;
    bool mEndsSweepEarly = false;         // by one step, as in older levels
    std::array<ParticleRef, 3> mRecent;   // the last drops; new ones keep some distance to them
    std::size_t mNewest = 0;
};

}
