/*
 * Simulates a rope as a chain of points and draws it as one textured strip. No speed is stored: it
 * is the difference between a point's position and its previous one. In each substep, update()
 * moves the points, corrects the distances between neighbours several times, then puts the held
 * ends back in place.
 */
#include "game/ui/RopeStrip.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/core/Trigonometry.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr float kGravity = 300;   // on a screen 320 pixels wide; grows with the width
constexpr float kDamping = 0.92f;
constexpr int kSubsteps = 6, kIterations = 3;
constexpr float kStiffness = 0.4f;

}

RopeStrip::RopeStrip(const Shape& shape)
    : mShape(shape), mGravity(kGravity * screenMetrics().size.x / 320), mTime(shape.startTime),
      mAnchor(shape.anchor) {
    const float segment = shape.length / float(shape.segments);
    // One point more than there are segments, so at least one segment is needed. Equal positions
    // mean that the rope starts at rest.
    for (int i = 0; i <= shape.segments; ++i) {
        const Vector2 place = shape.anchor + shape.direction * (segment * float(i));
        mPoints.push_back({place, place});
    }
}

void RopeStrip::setAnchor(Vector2 point) {
    mAnchor = point;
    _hold();
}

void RopeStrip::carry(Vector2 way) {
    // Shifting both positions keeps the speed. The held points don't move along: without
    // setAnchor(), and holdEnd() if used, the next update() pulls the ends back.
    for (Point& point : mPoints) {
        point.position += way;
        point.previous += way;
    }
}

void RopeStrip::_hold() {
    mPoints.front() = {mAnchor, mAnchor};
    if (mEnd)
        mPoints.back() = {*mEnd, *mEnd};
}

void RopeStrip::update(float dt) {
    mTime += dt;
    for (int i = 0; i < kSubsteps; ++i) {
        _step(dt);
        for (int k = 0; k < kIterations; ++k)
            _keepLengths();
        // Comes last, since the steps before also move a held far end.
        _hold();
    }
    constexpr float kStill = 0.01f;   // pixels
    mIsStill = true;
    for (Point& point : mPoints) {
        mIsStill = mIsStill && distance(point.position, point.seen) < kStill;
        point.seen = point.position;
    }
}

void RopeStrip::_step(float dt) {
    const float push = mWobble * sine(mTime) * sine(3 * mTime + 1.727876f);
    for (std::size_t i = 1; i < mPoints.size(); ++i) {
        Point& point = mPoints[i];
        // The wobble pushes the two points next to the anchor; the others are dragged along.
        const Vector2 force(i <= 2 ? push : 0, mGravity);
        // Over six substeps, about 61% of the speed is left.
        const Vector2 moved = (point.position - point.previous) * kDamping;
        point.previous = point.position;
        point.position += moved + force * (dt * dt / mShape.mass);
    }
}

void RopeStrip::_keepLengths() {
    const float length = mShape.length / float(mShape.segments);
    for (std::size_t i = 0; i + 1 < mPoints.size(); ++i) {
        Vector2 &from = mPoints[i].position, &to = mPoints[i + 1].position;
        const float apart = distance(from, to);
        // Points in the same place have no direction, and would cause a division by zero.
        if (apart <= 0)
            continue;
        // With a length of 10 and points 15 apart, both move 1 pixel, which leaves 13. The anchor
        // stays, so its neighbour moves 2.
        const Vector2 half = (to - from) * ((apart - length) * kStiffness / 2 / apart);
        if (i > 0)
            from += half;
        to -= i > 0 ? half : half * 2;
    }
}

// The vertices at both ends are repeated, so that several strips can be joined.
void RopeStrip::draw(SpriteBatch& batch, Color color, int layer) {
    mVertices.clear();
    const std::size_t last = mPoints.size() - 1;
    for (std::size_t i = 0; i <= last; ++i) {
        // The last point has no successor and takes the direction of the segment before it.
        const std::size_t next = std::min(i + 1, last);
        const Vector2 way = (mPoints[next].position - mPoints[next - 1].position).normalized();
        const Vector2 side = Vector2(-way.y, way.x) * (mShape.width / 2);
        const float along = float(i) / float(last);
        const SpriteBatch::Vertex left{mPoints[i].position - side, {0, along}, color};
        const SpriteBatch::Vertex right{mPoints[i].position + side, {1, along}, color};
        // The repeated vertices give triangles without area between joined strips. Six points make
        // 14 vertices.
        if (i == 0)
            mVertices.push_back(left);
        mVertices.push_back(left);
        mVertices.push_back(right);
        if (i == last)
            mVertices.push_back(right);
    }
    batch.drawStrip(mTexture, mVertices.data(), int(mVertices.size()), layer);
}

}
