#pragma once

#include "game/ground/FluidSimulation.h"

#include <vector>

namespace Fluvo {

class Ground;
class LevelObjects;

// Brings together what touches: fluid and the things in a level.
class ObjectContacts {
public:
    ObjectContacts(Ground& ground, LevelObjects& objects) : mGround(ground), mObjects(objects) {}

    void run();   // once a step

private:
    void _offerFluid();
    void _letTravellersThrough();

    Ground& mGround;
    LevelObjects& mObjects;
    std::vector<int> mNear;
    std::vector<ParticleRef> mTaken;
};

}
