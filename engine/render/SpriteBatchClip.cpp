#include "engine/render/SpriteBatch.h"

#include <algorithm>

namespace Tessaro {

namespace {

using Vertex = SpriteBatch::Vertex;

// What is left of a triangle after clipping: up to three corners, and one more for each side of the
// rectangle.
struct Polygon {
    Vertex corners[7];
    int count = 0;

    void add(const Vertex& corner) { corners[count++] = corner; }
};

Vertex between(const Vertex& a, const Vertex& b, float t) {
    const auto mix = [t](int from, int to) { return std::uint8_t(from + (to - from) * t + 0.5f); };
    return {lerp(a.position, b.position, t),
            lerp(a.uv, b.uv, t),
            {mix(a.color.r, b.color.r), mix(a.color.g, b.color.g), mix(a.color.b, b.color.b),
             mix(a.color.a, b.color.a)}};
}

// Keeps the part where `inside`, the signed distance from one side of the rectangle, isn't negative.
template <class Distance> Polygon cutAt(const Polygon& polygon, Distance inside) {
    Polygon rest;
    for (int i = 0; i < polygon.count; ++i) {
        const Vertex& a = polygon.corners[i];
        const Vertex& b = polygon.corners[(i + 1) % polygon.count];
        const float da = inside(a.position);
        const float db = inside(b.position);
        if (da >= 0)
            rest.add(a);
        if ((da >= 0) != (db >= 0))
            rest.add(between(a, b, da / (da - db)));
    }
    return rest;
}

// Appends the polygon as a triangle strip: its first corner, then corners from both sides in turn. The ends
// are repeated, so that strips can be joined.
void append(const Polygon& polygon, std::vector<Vertex>& strip) {
    strip.push_back(polygon.corners[0]);
    for (int low = 0, high = polygon.count - 1; low <= high;) {
        strip.push_back(polygon.corners[low++]);
        if (low <= high)
            strip.push_back(polygon.corners[high--]);
    }
    strip.push_back(strip.back());
}

}

SpriteBatch::Clip::Clip(SpriteBatch& batch, const Rect& area)
    : mBatch(batch), mOuter(batch.mClip), mLow(area.corner), mHigh(area.end()) {
    if (mOuter) {
        mLow = {std::max(mLow.x, mOuter->mLow.x), std::max(mLow.y, mOuter->mLow.y)};
        mHigh = {std::min(mHigh.x, mOuter->mHigh.x), std::min(mHigh.y, mOuter->mHigh.y)};
    }
    batch.mClip = this;
}

bool SpriteBatch::Clip::contains(const Vertex* strip, int count) const {
    return std::all_of(strip, strip + count, [this](const Vertex& vertex) {
        const Vector2 p = vertex.position;
        return p.x >= mLow.x && p.y >= mLow.y && p.x <= mHigh.x && p.y <= mHigh.y;
    });
}

void SpriteBatch::Clip::cut(const Vertex* strip, int count, std::vector<Vertex>& pieces) const {
    pieces.clear();
    for (int i = 0; i + 2 < count; ++i) {
        Polygon polygon;
        for (int corner = 0; corner < 3; ++corner)
            polygon.add(strip[i + corner]);
        const Vertex* p = polygon.corners;
        if (cross(p[1].position - p[0].position, p[2].position - p[0].position) == 0)
            continue;
        polygon = cutAt(polygon, [this](Vector2 p) { return p.x - mLow.x; });
        polygon = cutAt(polygon, [this](Vector2 p) { return p.y - mLow.y; });
        polygon = cutAt(polygon, [this](Vector2 p) { return mHigh.x - p.x; });
        polygon = cutAt(polygon, [this](Vector2 p) { return mHigh.y - p.y; });
        if (polygon.count >= 3)
            append(polygon, pieces);
    }
}

}
