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

// How a friend's shower looks: jets, drops that leap off his head, and the puddle he stands in. Where its
// fluid is, the simulation knows; as a body like that of the channels it would hide him.
class ShowerPainter {
public:
    ShowerPainter();

    void update(const FluidSimulation& fluid, const LevelFriend& resident, float dt);   // once a drawn frame
    void drawBehind(Tessaro::SpriteBatch& batch) const;
    void drawInFront(Tessaro::SpriteBatch& batch) const;

private:
    struct Jet {
        Vector2 head, tail;
    };
    void _leap(Vector2 from, float aside);
    void _spread(int drops, float dt);

    FluidType mKind = kWater;   // that came last
    std::vector<Jet> mJets;
    Tessaro::ParticleSystem mDrops;
    Vector2 mPuddle;   // its middle
    float mPuddleWidth = 0;
    Tessaro::SharedPtr<Tessaro::Texture> mStreak;
    std::vector<Tessaro::SharedPtr<Tessaro::Texture>> mDrop;   // one picture, for drops and puddle
};

}
