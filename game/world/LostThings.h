#pragma once

#include "engine/core/AABB.h"
#include "engine/core/SharedPtr.h"
#include "game/data/Kinds.h"

#include <vector>

namespace Tessaro {
class SpriteBatch;
class Texture;
}

namespace Fluvo {

class Ground;
class LevelObjects;

// Keys, boots and combs lie in the dirt, each where the level leaves room for all of it; what is dug later
// takes them along.
class LostThings {
public:
    LostThings() = default;
    LostThings(const Ground& ground, const LevelObjects& objects, Character whose);

    void draw(Tessaro::SpriteBatch& batch) const;

private:
    struct Thing {
        Tessaro::SharedPtr<Tessaro::Texture> picture;
        Tessaro::Vector2 position;
        float depth;   // from 0 at the top to 1
    };

    std::vector<Thing> mThings;
};

}
