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

// Draws trinkets in the dirt, such as keys, boots and combs, where there is room for a whole one. When the
// dirt is dug away, they disappear with it. The things that players can find are Collectibles.
class Trinkets {
public:
    Trinkets(const Ground& ground, const LevelObjects& objects, Character whose);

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
