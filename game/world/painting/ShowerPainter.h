#pragma once

#include "engine/scene/ParticleSystem.h"
#include "game/ground/FluidSimulation.h"

#include <array>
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
        FluidType kind;
        Vector2 head, tail;
    };
    using Counts = std::array<int, kFluidTypeCount>;

    void _leap(FluidType kind, Vector2 from, float aside);
    void _spread(const Counts& resting, float dt);

    std::vector<Jet> mJets;
    std::array<Tessaro::ParticleSystem, kFluidTypeCount> mDrops;
    FluidType mPuddleKind = kWater;   // the fluid that it has most of
    Vector2 mPuddle;                  // its middle
    float mPuddleWidth = 0;
    Tessaro::SharedPtr<Tessaro::Texture> mStreak;
    std::vector<Tessaro::SharedPtr<Tessaro::Texture>> mDrop;   // one picture, for drops and puddle
};

}
