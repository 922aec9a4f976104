#pragma once

#include "engine/core/AABB.h"
#include "engine/scene/Sprite.h"

#include <memory>
#include <vector>

namespace Fluvo {

using Tessaro::Sprite;
using Tessaro::Vector2;

// The sprites of an object. They are children of its node, some behind the fluids and some in front of them.
class ObjectSprites {
public:
    enum Plane { Background, Foreground };
    static constexpr int kLayers = 3;   // in each plane
    struct Look {
        std::string file;
        Vector2 position;
        Vector2 size;   // in units of the object
        float angle = 0;
        std::string sizeReference;   // the animation that is scaled to `size`
        Plane plane = Foreground;
        int layer = 0;   // 0 back, 1 middle, 2 front
        bool isVisible = true;
    };

    Sprite& add(Tessaro::Node& owner, const Look& look);
    Sprite& add(Tessaro::Node& owner, std::unique_ptr<Sprite> sprite, Plane plane, int layer);
    void clear();

    int count(Plane plane) const { return int(mSprites[plane].size()); }
    Sprite* get(Plane plane, int index) const;   // null: there is none
    Sprite* operator[](int index) const { return get(Foreground, index); }
    // Plays an animation of a foreground sprite. Does nothing if there is no such sprite.
    void play(int index, const char* animation) const;

    // Makes a sprite swell and shrink around a point of the object, like a pump.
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
