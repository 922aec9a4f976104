/*
 * Turns quads, lines, pies and free strips into triangle strips for mQueue, between start and
 * flush. A drawing call settles its layer, writes vertices into space reserved in the queue, and
 * leaves it to _commit to cut them at the current clip. Strips begin and end with a doubled
 * vertex, so that joining them adds only triangles without area. Lines and pies get soft edges
 * from vertex colours alone, which fade to transparent across one pixel.
 */
#include "engine/render/SpriteBatch.h"

#include "engine/core/Assert.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/FrameTrace.h"
#include "engine/render/Projection.h"
#include "engine/render/Texture.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Tessaro {

namespace {

// Between a premultiplied colour and this one, colour and alpha fall together, so soft edges get
// no dark fringe.
constexpr Color kClear = {0, 0, 0, 0};

}

void SpriteBatch::start(BatchMode mode) {
    TESSARO_ASSERT(mMode == BatchMode::Closed &&
                   "ERROR: start has been called before calling flush after the last call to start");
    mMode = mode;
    mNextLayer = 0;
    mQueue.start(mode == BatchMode::Layers || mode == BatchMode::Textures);
}

void SpriteBatch::flush() {
    TESSARO_ASSERT(mMode != BatchMode::Closed && "ERROR: flush has been called before a call to start");
    mCallCount = mQueue.draw();
    mMode = BatchMode::Closed;
}

// Must run before the vertices are committed, since it also sets the depth. After layer 5 the
// counter is 6, so kNextLayer then gives 6; a lower layer such as 2 leaves the counter alone.
int SpriteBatch::_settleLayer(int layer, float depth) {
    TESSARO_ASSERT(mMode != BatchMode::Closed && "ERROR: draw has been called before a call to start");
    if (mMode == BatchMode::InOrder || mMode == BatchMode::Textures)
        return 0;
    if (mMode == BatchMode::Depths)
        mQueue.setDepth(depth);
    if (layer == kNextLayer)
        return mNextLayer++;
    mNextLayer = std::max(mNextLayer, layer + 1);
    return layer;
}

void SpriteBatch::_commit(const Vertex* strip, int count, GLuint texture, int settledLayer,
                          ColorMode colorMode) {
    if (mClip && !mClip->contains(strip, count)) {
        // Cutting can add vertices: a quad cut only at its left side grows from 6 to 11. So the
        // pieces are collected in mPieces and get a reservation of their own size.
        mClip->cut(strip, count, mPieces);
        count = int(mPieces.size());
        std::copy(mPieces.begin(), mPieces.end(), mQueue.reserve(count));
    }
    if (count > 0)
        mQueue.commit(count, texture, settledLayer, colorMode);
}

void SpriteBatch::drawQuad(const SharedPtr<Texture>& texture, const Quad& quad) {
    // The picture may fill only a part of its texture. If its uv ends at 0.75, the right half of
    // the picture goes from 0.375 to 0.75.
    const Vector2 corner = texture->getUVMin();
    const Vector2 extent = texture->getUVMax() - corner;
    _addQuad(quad, texture->getName(), corner + quad.part.corner * extent, corner + quad.part.end() * extent,
             _settleLayer(quad.layer));
}

void SpriteBatch::drawQuad(const Quad& quad) {
    _addQuad(quad, 0, {}, {}, _settleLayer(quad.layer));
    if (FrameTrace::isOnlyCompared() && quad.color.a == 255 && quad.angle == 0 && !mClip)
        FrameTrace::addCover({quad.centre - quad.size * 0.5f, quad.centre + quad.size * 0.5f});
}

// Writes six vertices: a strip that can be joined with others.
void SpriteBatch::_write(Vertex* strip, const Quad& quad, Vector2 uvMin, Vector2 uvMax) {
    Vector2 right = {quad.size.x * 0.5f, 0};
    Vector2 down = {0, quad.size.y * 0.5f};
    if (quad.angle != 0) {
        const Vector2 axis = {std::cos(quad.angle), std::sin(quad.angle)};
        right = axis * right.x;
        // A quarter turn from `right`, so the corners stay square. Negative sizes keep their sign
        // here, which is what mirrors the picture.
        down = Vector2(-axis.y, axis.x) * down.y;
    }
    const Vector2 low = quad.centre - down;
    const Vector2 high = quad.centre + down;
    strip[0] = strip[1] = {high - right, {uvMin.x, uvMax.y}, quad.color};
    strip[2] = {high + right, uvMax, quad.color};
    strip[3] = {low - right, uvMin, quad.color};
    strip[4] = strip[5] = {low + right, {uvMax.x, uvMin.y}, quad.color};
}

void SpriteBatch::_addQuad(const Quad& quad, GLuint texture, Vector2 uvMin, Vector2 uvMax, int settledLayer) {
    Vertex* strip = mQueue.reserve(6);
    _write(strip, quad, uvMin, uvMax);
    _commit(strip, 6, texture, settledLayer, quad.colorMode);
}

void SpriteBatch::drawLine(Vector2 from, Vector2 to, float width, Color color, int layer) {
    const Vector2 direction = (to - from).normalized();
    const Vector2 side = {-direction.y, direction.x};
    const float soft = getPixelSize();
    // With a width of 3 and pixels of size 1, the line is full up to 1 from its middle and gone at
    // 2. Below one pixel, `inner` is 0 and only the paler colour tells widths apart.
    const float inner = std::max(0.0f, (width - soft) * 0.5f);
    const float outer = (width + soft) * 0.5f;
    const Color full = faded(color, width / soft);   // lines thinner than a pixel are paler
    Vertex strip[8];
    Vertex* corner = strip;
    for (const auto& [distance, edgeColor] : {std::pair(-outer, kClear), std::pair(-inner, full),
                                              std::pair(inner, full), std::pair(outer, kClear)})
        for (Vector2 end : {from, to})
            *corner++ = {end + side * distance, {}, edgeColor};
    drawStrip(nullptr, strip, 8, layer);
}

void SpriteBatch::drawCircle(Vector2 centre, float radius, Color color, int layer) {
    drawPie(centre, radius, 0, 2 * kPi, color, layer);
}

void SpriteBatch::drawPie(Vector2 centre, float radius, float from, float sweep, Color color, int layer) {
    constexpr int kMostSteps = 96;
    const float soft = getPixelSize();
    sweep = std::clamp(sweep, -2 * kPi, 2 * kPi);
    // Enough steps to hide the corners: the edges are at most a quarter of a pixel inside the circle.
    const float stepsAround = std::clamp(4.5f * std::sqrt(radius / soft), 8.0f, float(kMostSteps));
    // At a radius of 16 pixels a circle has 18 steps, and a quarter of it 4.5, rounded up to 5.
    // The small subtraction keeps rounding errors from adding a step, which at 96 would overrun
    // the arrays.
    const int steps = std::max(1, int(std::ceil(stepsAround * std::abs(sweep) / (2 * kPi) - 0.001f)));
    Vertex slice[2 * kMostSteps + 2];
    Vertex rim[2 * kMostSteps + 2];
    for (int i = 0; i <= steps; ++i) {
        const float angle = from + sweep * float(i) / float(steps);
        const Vector2 direction = {std::cos(angle), std::sin(angle)};
        slice[2 * i] = rim[2 * i] = {centre + direction * std::max(0.0f, radius - soft * 0.5f), {}, color};
        slice[2 * i + 1] = {centre, {}, color};
        rim[2 * i + 1] = {centre + direction * (radius + soft * 0.5f), {}, kClear};
    }
    // Settled here so that both strips share one layer: with kNextLayer, each would take its own.
    // Settling the result again in drawStrip doesn't change it.
    layer = _settleLayer(layer);
    // Leaves out the last centre, which would only add a triangle without area.
    drawStrip(nullptr, slice, 2 * steps + 1, layer);
    drawStrip(nullptr, rim, 2 * steps + 2, layer);
}

void SpriteBatch::drawStrip(const SharedPtr<Texture>& texture, const Vertex* vertices, int count, int layer,
                            ColorMode colorMode, float depth) {
    // Comes before the check of the count, so even a strip that is too short uses up its layer.
    const int settledLayer = _settleLayer(layer, depth);
    if (count < 3)
        return;
    const Vector2 corner = texture ? texture->getUVMin() : Vector2();
    const Vector2 extent = texture ? texture->getUVMax() - corner : Vector2();
    Vertex* strip = mQueue.reserve(count + 2);
    for (int i = 0; i < count; ++i)
        strip[i + 1] = {vertices[i].position, corner + vertices[i].uv * extent, vertices[i].color};
    strip[0] = strip[1];
    strip[count + 1] = strip[count];
    _commit(strip, count + 2, texture ? texture->getName() : 0, settledLayer, colorMode);
}

}
