#pragma once

#include "game/objects/StarSeed.h"

#include <vector>

namespace Fluvo {

class LevelObjects;
class LevelSounds;
class ObjectPlacement;

// The power-ups that are active in a level. Each one helps every duck that is still there.
class LevelPowerups {
public:
    LevelPowerups(const LevelObjects& objects, ObjectPlacement& placement, LevelSounds& sounds);

    void activate(PowerupType kind);
    void update(float dt);                                         // call it once per step
    bool isAtWork(PowerupType kind, const StarSeed& duck) const;   // for the magnet and the adapter

private:
    struct Helped {
        Tessaro::LivePtr<StarSeed> duck;
        int dropsLeft = 0;   // drops that the duck still gets, one by one
        float interval = 0;
        float sinceDrop = 0;
        bool wantsMagnet = false;                     // gets a magnet once fluid can fill it
        Tessaro::LivePtr<InteractiveObject> magnet;   // sucks fluid towards the duck
        bool takesAnything = false;
    };

    void _findDucks();
    void _addMagnet(Helped& helped);

    const LevelObjects& mObjects;
    ObjectPlacement& mPlacement;
    LevelSounds& mSounds;
    std::vector<Helped> mHelped;
};

}
