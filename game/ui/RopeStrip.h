#pragma once

#include "engine/render/SpriteBatch.h"

#include <optional>
#include <vector>

namespace Fluvo {

using Tessaro::SharedPtr;
using Tessaro::Vector2;

// A rope that hangs from one point or two, and sways a little unless its wobble is 0. Positions are in
// pixels, y points down.
class RopeStrip {
public:
    struct Shape {
        int segments = 5;
        Vector2 anchor = {};
        Vector2 direction = {0, 1};   // from the anchor to the other end, at the start
        float width = 1;
        float length = 1;
        float mass = 1;
        float startTime = 0;   // of the wobble; ropes with the same value sway alike
    };
    explicit RopeStrip(const Shape& shape);

    void setTexture(const SharedPtr<Tessaro::Texture>& texture) { mTexture = texture; }
    void setAnchor(Vector2 point);
    void holdEnd(Vector2 point) { mEnd = point; }   // fixes the other end, too
    void carry(Vector2 way);                        // moves the whole rope without making it swing
    void setWobble(float strength) { mWobble = strength; }

    void update(float dt);
    void draw(Tessaro::SpriteBatch& batch, Tessaro::Color color, int layer);
    bool isStill() const { return mIsStill; }   // the last update() moved no point visibly
    Vector2 getPoint(int index) const { return mPoints[std::size_t(index)].position; }

private:
    struct Point {
        Vector2 position;
        Vector2 previous;
        Vector2 seen = {};   // position after the last update()
    };

    void _step(float dt);
    void _keepLengths();
    void _hold();

    const Shape mShape;
    const float mGravity;
    float mWobble = 300;
    float mTime;
    bool mIsStill = false;
    Vector2 mAnchor;
    std::optional<Vector2> mEnd;
    std::vector<Point> mPoints;
    std::vector<Tessaro::SpriteBatch::Vertex> mVertices;
    SharedPtr<Tessaro::Texture> mTexture;
};

}
