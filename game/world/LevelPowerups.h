#pragma once

#include "game/objects/StarSeed.h"

#include <vector>

namespace Fluvo {

class LevelObjects;
class LevelSounds;
class ObjectPlacement;

// The power-ups at work in a level. Each helps every duck that is still there.
class LevelPowerups {
public:
    LevelPowerups(const LevelObjects& objects, ObjectPlacement& placement, LevelSounds& sounds);

    void activate(PowerupType kind);
    void update(float dt);                                         // one step
    bool isAtWork(PowerupType kind, const StarSeed& duck) const;   // the magnet or the adapter

private:
    struct Helped {
        Tessaro::LivePtr<StarSeed> duck;
        int dropsLeft = 0;   // that it is given, one by one
        float interval = 0;
        float sinceDrop = 0;
        bool wantsMagnet = false;                     // as soon as its turn has come
        Tessaro::LivePtr<InteractiveObject> magnet;   // sucks fluid towards it
        bool takesAnything = false;
    };

    void _find();
    void _addMagnet(Helped& helped);

    const LevelObjects& mObjects;
    ObjectPlacement& mPlacement;
    LevelSounds& mSounds;
    std::vector<Helped> mHelped;
};

}
