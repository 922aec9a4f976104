#pragma once

#include "engine/scene/ParticleSystem.h"
#include "game/ground/FluidSimulation.h"

#include <vector>

namespace Tessaro {
class SpriteBatch;
class Texture;
}

namespace Fluvo {

class LevelFriend;

// Draws a friend's shower: jets, drops that bounce off the head, and a puddle. The positions come from the
// fluid simulation. Drawn as a body like other fluid, it would hide the friend.
class ShowerPainter {
public:
    ShowerPainter();

    // Call it once per drawn frame.
    void update(const FluidSimulation& fluid, const LevelFriend& resident, float dt);
    void drawBehind(Tessaro::SpriteBatch& batch) const;
    void drawInFront(Tessaro::SpriteBatch& batch) const;

private:
    struct Jet {
        Vector2 head, tail;
    };
    void _leap(Vector2 from, float aside);
    void _spread(int drops, float dt);

    FluidType mKind = kWater;   // the last fluid in the shower
    std::vector<Jet> mJets;
    Tessaro::ParticleSystem mDrops;
    Vector2 mPuddle;   // its middle
    float mPuddleWidth = 0;
    Tessaro::SharedPtr<Tessaro::Texture> mStreak;
    std::vector<Tessaro::SharedPtr<Tessaro::Texture>> mDrop;   // one picture, for drops and puddle
};

}
