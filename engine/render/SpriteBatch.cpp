#include "engine/render/SpriteBatch.h"

#include "engine/core/Assert.h"
#include "engine/render/Texture.h"

#include <cmath>

namespace Tessaro {

void SpriteBatch::start(BatchMode mode) {
    TESSARO_ASSERT(mMode == BatchMode::Closed);
    mMode = mode;
}

void SpriteBatch::flush() {
    TESSARO_ASSERT(mMode != BatchMode::Closed);
    GraphicsGL::setBlending(true);
    GraphicsGL::enableVertexArray();
    GraphicsGL::enableTextureCoordArray();
    GraphicsGL::enableColorArray();
    if (!mVertices.empty()) {
        glVertexPointer(2, GL_FLOAT, sizeof(Vertex), &mVertices[0].position);
        glTexCoordPointer(2, GL_FLOAT, sizeof(Vertex), &mVertices[0].uv);
        glColorPointer(4, GL_UNSIGNED_BYTE, sizeof(Vertex), &mVertices[0].color);
    }
    for (const Run& run : mRuns) {
        GraphicsGL::setTexturing(run.texture != 0);
        GraphicsGL::bindTexture(run.texture);
        GraphicsGL::setTextureEnvMode(run.colorMode);
        glDrawArrays(GL_TRIANGLE_STRIP, run.first, run.count);
    }
    mRuns.clear();
    mVertices.clear();
    mMode = BatchMode::Closed;
}

void SpriteBatch::drawQuad(const SharedPtr<Texture>& texture, const Quad& quad) {
    const Vector2 extent = texture->getUVMax() - texture->getUVMin();
    _addQuad(_add(texture->getName(), quad.layer, quad.colorMode, 6), quad,
             texture->getUVMin() + quad.part.corner * extent, texture->getUVMin() + quad.part.end() * extent);
}

void SpriteBatch::drawQuad(const Quad& quad) {
    _addQuad(_add(0, quad.layer, ColorMode::Multiply, 6), quad, {}, {});
}

void SpriteBatch::drawLine(Vector2 from, Vector2 to, float width, Color color, int layer) {
    const Vector2 way = to - from;
    drawQuad({.centre = from + way * 0.5f,
              .size = {way.length(), width},
              .color = color,
              .angle = std::atan2(way.y, way.x),
              .layer = layer});
}

void SpriteBatch::drawCircle(Vector2 centre, float radius, Color color, int layer) {
    drawQuad({.centre = centre, .size = {2 * radius, 2 * radius}, .color = color, .layer = layer});
}

void SpriteBatch::drawString(const BitmapFont*, std::string_view, Vector2, const TextStyle&) {}

void SpriteBatch::drawStrip(const SharedPtr<Texture>& texture, const Vertex* vertices, int count, int layer,
                            ColorMode colorMode) {
    Vertex* to = _add(texture ? texture->getName() : 0, layer, colorMode, count + 2);
    *to++ = vertices[0];
    for (int i = 0; i < count; ++i)
        *to++ = vertices[i];
    *to = vertices[count - 1];
}

SpriteBatch::Vertex* SpriteBatch::_add(GLuint texture, int, ColorMode colorMode, int count) {
    TESSARO_ASSERT(mMode != BatchMode::Closed);
    const int first = int(mVertices.size());
    mVertices.resize(first + count);
    mRuns.push_back({texture, colorMode, first, count});
    return &mVertices[first];
}

void SpriteBatch::_addQuad(Vertex* to, const Quad& quad, Vector2 uvMin, Vector2 uvMax) {
    const Vector2 half = quad.size * 0.5f;
    const float c = std::cos(quad.angle);
    const float s = std::sin(quad.angle);
    const auto corner = [&](float x, float y) {
        return quad.centre + Vector2(x * half.x * c - y * half.y * s, x * half.x * s + y * half.y * c);
    };
    to[0] = to[1] = {corner(-1, 1), {uvMin.x, uvMax.y}, quad.color};
    to[2] = {corner(1, 1), uvMax, quad.color};
    to[3] = {corner(-1, -1), uvMin, quad.color};
    to[4] = to[5] = {corner(1, -1), {uvMax.x, uvMin.y}, quad.color};
}

SpriteBatch::Clip::Clip(SpriteBatch& batch, const Rect& area)
    : mBatch(batch), mOuter(area), mHadOuter(false) {}
SpriteBatch::Clip::~Clip() { (void)mBatch, (void)mHadOuter; }

}
