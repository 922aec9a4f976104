#pragma once

#include "game/ground/Ground.h"

#include <vector>

namespace Fluvo {

class InteractiveObject;
class LevelObjects;

// Lets fluid and objects that touch react to each other, and tells the ground where objects are solid.
class ObjectContacts : public GroundThings {
public:
    ObjectContacts(Ground& ground, LevelObjects& objects) : mGround(ground), mObjects(objects) {
        mGround.things = this;
    }
    ~ObjectContacts() override { mGround.things = nullptr; }

    // Call both once per step: findWalls() before the ground moves the fluids, and run() after it.
    void findWalls();
    void run();
    bool isSolidAt(Vector2 point) const override;

private:
    void _offerFluid();
    void _letTravellersThrough();

    Ground& mGround;
    LevelObjects& mObjects;
    std::vector<const InteractiveObject*> mWalls;   // objects that keep fluid out; only valid within a step
    std::vector<int> mNear;
    std::vector<ParticleRef> mTaken;
};

}
