#pragma once

#include "engine/core/AABB.h"
#include "engine/scene/Sprite.h"

#include <memory>
#include <vector>

namespace Fluvo {

using Tessaro::Sprite;
using Tessaro::Vector2;

// What an object looks like: sprites that hang on its node, some behind the fluids and some in front of them.
class ObjectSprites {
public:
    enum Plane { Background, Foreground };
    struct Look {
        std::string file;
        Vector2 position;
        Vector2 size;   // in units of the object
        float angle = 0;
        std::string sizeReference;   // an animation whose frame has that size
        Plane plane = Foreground;
        int layer = 0;   // 0 back, 1 middle, 2 front
        bool isVisible = true;
    };

    Sprite& add(Tessaro::Node& owner, const Look& look);
    Sprite& add(Tessaro::Node& owner, std::unique_ptr<Sprite> sprite, Plane plane, int layer);
    void clear();

    int count(Plane plane) const { return int(mSprites[plane].size()); }
    Sprite* get(Plane plane, int index) const;   // null when there is none
    Sprite* operator[](int index) const { return get(Foreground, index); }
    void play(int index, const char* animation) const;   // of the foreground; nothing when there is none

    // Lets a sprite swell and shrink about a point of the object, as pumps do.
    void addPump(Tessaro::Node& owner, Plane plane, int index, Vector2 pivot);
    void pump(float time);

    void update(float dt);
    void draw(Tessaro::SpriteBatch& batch, Plane plane, int layer) const;
    Tessaro::AABB bounds() const;

private:
    struct Entry {
        std::unique_ptr<Sprite> sprite;
        int layer;
    };
    std::vector<Entry> mSprites[2];
    std::vector<std::unique_ptr<Tessaro::Node>> mPumps[2];
};

Vector2 frameSize(const Sprite& sprite);   // of the frame that it shows; (0, 0) when it shows none

}
