/*
 * Keeps the triangle strips of the soil in vertex buffers and draws them, a body and its lines for
 * each layer. An update rebuilds the shape and uploads it again only when the soil's revision has
 * changed; drawing just reads the buffers. Looks and layers of the shape are paired by index, so
 * both need the same order.
 */
#include "game/world/SoilPainter.h"

#include "engine/render/GraphicsGL.h"
#include "engine/render/TextureManager.h"
#include "game/ground/Soil.h"

#include <cstddef>

namespace Fluvo {

using Tessaro::GraphicsGL;

namespace {

// Each layer lies before the last one, and its lines right before it: rock covers the loose ends of the lines
// of dirt.
constexpr float kLayerStep = 0.002f;
// Bodies thus lie at 0, 0.002 and 0.004, lines at 0.001, 0.003 and 0.005. The depth test hides the
// lines of dirt behind rock although they are drawn later.
constexpr float kLineStep = 0.001f;

}

SoilPainter::SoilPainter(float patternWidth) : mShape(patternWidth) {
    for (const char* name : {"dirt", "rock", "driller_rock"})
        mLooks.emplace_back().outline = Tessaro::TextureManager::getManager()->getTexture(
            std::string("/Fluvo/Textures/material_outline_") + name + ".webp");
}

SoilPainter::~SoilPainter() {
    // Needs the GL context. A strip that was never uploaded has buffer 0, which glDeleteBuffers
    // ignores.
    for (const Look& look : mLooks)
        for (const Strip* strip : {&look.body, &look.lines})
            glDeleteBuffers(1, &strip->buffer);
}

void SoilPainter::setPattern(Material material, const SharedPtr<Tessaro::Texture>& pattern) {
    for (std::size_t i = 0; i < mLooks.size(); ++i)
        if (mShape.layers()[i].material == material)
            mLooks[i].pattern = pattern;
}

void SoilPainter::update(const Soil& soil) {
    if (mRevision == soil.revision())
        return;
    mRevision = soil.revision();
    mShape.build(soil);
    for (std::size_t i = 0; i < mLooks.size(); ++i) {
        _upload(mLooks[i].body, mShape.layers()[i].body);
        _upload(mLooks[i].lines, mShape.layers()[i].lines);
    }
    // Left bound, the buffer would turn the vertex pointers of later drawing from client memory
    // into offsets.
    glBindBuffer(GL_ARRAY_BUFFER, 0);
}

void SoilPainter::_upload(Strip& strip, const std::vector<SoilShape::Vertex>& vertices) {
    if (!strip.buffer)
        glGenBuffers(1, &strip.buffer);
    strip.count = int(vertices.size());
    glBindBuffer(GL_ARRAY_BUFFER, strip.buffer);
    // An empty layer is fine: sizeof doesn't evaluate vertices[0], and a count of 0 makes _draw
    // skip the strip.
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof vertices[0]), vertices.data(),
                 GL_DYNAMIC_DRAW);
}

void SoilPainter::drawBodies() const {
    GraphicsGL::setBlending(false);
    for (std::size_t i = 0; i < mLooks.size(); ++i)
        _draw(mLooks[i].body, mLooks[i].pattern, float(i) * kLayerStep);
    GraphicsGL::blendPremultiplied();
}

void SoilPainter::drawLines() const {
    GraphicsGL::blendPremultiplied();
    for (std::size_t i = 0; i < mLooks.size(); ++i)
        _draw(mLooks[i].lines, mLooks[i].outline, float(i) * kLayerStep + kLineStep);
}

void SoilPainter::_draw(const Strip& strip, const SharedPtr<Tessaro::Texture>& texture, float depth) {
    // A layer whose pattern hasn't been set is left out.
    if (!strip.count || !texture)
        return;
    using Vertex = SoilShape::Vertex;
    const auto at = [](std::size_t offset) { return reinterpret_cast<const void*>(offset); };
    GraphicsGL::setTexturing(true);
    GraphicsGL::bindTexture(texture->getName());
    GraphicsGL::enableVertexArray();
    GraphicsGL::enableTextureCoordArray();
    GraphicsGL::enableColorArray();
    // Has to come before the pointer calls: they take the buffer that is bound at that moment, and
    // their last argument is then an offset in bytes.
    glBindBuffer(GL_ARRAY_BUFFER, strip.buffer);
    glVertexPointer(2, GL_FLOAT, sizeof(Vertex), at(offsetof(Vertex, position)));
    glTexCoordPointer(2, GL_FLOAT, sizeof(Vertex), at(offsetof(Vertex, texture)));
    glColorPointer(4, GL_UNSIGNED_BYTE, sizeof(Vertex), at(offsetof(Vertex, color)));
    glPushMatrix();
    glTranslatef(0, 0, depth);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, strip.count);
    glPopMatrix();
    glBindBuffer(GL_ARRAY_BUFFER, 0);
}

}
