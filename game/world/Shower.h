#pragma once

#include "engine/core/SharedPtr.h"
#include "game/ground/FluidSimulation.h"

#include <vector>

namespace Tessaro {
class SpriteBatch;
class Texture;
struct Color;
}

namespace Fluvo {

// How a friend's shower looks: jets, drops that leap off his head, and the puddle he stands in. Where its
// fluid is, the simulation knows; as a body like that of the channels it would hide him.
class Shower {
public:
    Shower();

    void update(const FluidSimulation& fluid, Vector2 crown, float dt);   // once a drawn frame
    void drawBehind(Tessaro::SpriteBatch& batch) const;
    void drawInFront(Tessaro::SpriteBatch& batch) const;

private:
    struct Jet {
        Vector2 head, tail;
        FluidType kind;
    };
    struct Drop {
        Vector2 position, speed;
        float secondsLeft;
        FluidType kind;
    };
    struct Puddle {
        Vector2 centre;
        float width = 0;
        FluidType kind = kWater;
    };
    void _leap(Vector2 from, float aside, FluidType kind);
    void _spread(Vector2 floor, int drops, float dt);

    std::vector<Jet> mJets;
    std::vector<Drop> mDrops;
    Puddle mPuddle;
    Tessaro::SharedPtr<Tessaro::Texture> mStreak, mDrop;
};

}
