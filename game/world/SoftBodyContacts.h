#pragma once

#include "game/ground/Grid.h"
#include "game/objects/SoftBody.h"

namespace Fluvo {

class Ground;
class LevelObjects;

// Keeps soft bodies out of the soil, out of each other and out of everything else.
class SoftBodyContacts {
public:
    SoftBodyContacts(Ground& ground, LevelObjects& objects) : mGround(ground), mObjects(objects) {}

    void run();   // call it once per step

private:
    void _meetSoil(SoftBody& body);
    bool _leaves(SoftBody& body) const;
    void _pushOut(SoftBody::Mass& mass, GridCell cell);
    void _giveWayToSoil(SoftBody& body);
    void _meetObject(SoftBody& body, InteractiveObject& other);
    bool _pricks(SoftBody& body, InteractiveObject& other);
    void _pushCornersOut(SoftBody& body, InteractiveObject& other);
    void _meetEdges(SoftBody& body, SoftBody& other);

    Ground& mGround;
    LevelObjects& mObjects;
};

}
