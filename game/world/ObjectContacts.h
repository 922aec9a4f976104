#pragma once

#include "game/ground/FluidSimulation.h"

#include <vector>

namespace Fluvo {

class Ground;
class LevelObjects;

// Lets fluid and objects that touch react to each other.
class ObjectContacts {
public:
    ObjectContacts(Ground& ground, LevelObjects& objects) : mGround(ground), mObjects(objects) {}

    void run();   // call it once per step

private:
    void _offerFluid();
    void _letTravellersThrough();

    Ground& mGround;
    LevelObjects& mObjects;
    std::vector<int> mNear;
    std::vector<ParticleRef> mTaken;
};

}
