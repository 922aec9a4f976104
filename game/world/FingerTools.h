#pragma once

#include "engine/core/Vector2.h"

namespace Fluvo {

using Tessaro::Vector2;

class World;

// What a resting finger does in challenges that give it a tool.
class FingerTools {
public:
    explicit FingerTools(World& world) : mWorld(world) {}

    void update(float dt);   // one step

private:
    struct Spring;
    void _draw(Vector2 place, const Spring& spring);
    void _pour(Vector2 place, int drops);
    void _drill(Vector2 place);

    World& mWorld;
    float mDue = 0;   // drops that are to be poured
};

}
