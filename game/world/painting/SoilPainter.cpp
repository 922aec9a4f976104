#include "game/world/painting/SoilPainter.h"

#include "engine/render/FrameTrace.h"
#include "engine/render/GraphicsGL.h"
#include "engine/render/TextureManager.h"
#include "game/ground/Soil.h"

#include <algorithm>
#include <cmath>
#include <cstddef>

namespace Fluvo {

using Tessaro::FrameTrace;
using Tessaro::GraphicsGL;

namespace {

// Each layer is in front of the previous one, and the layer's lines are right in front of the layer. So rock
// covers the ends of the dirt's lines.
constexpr float kLayerStep = 0.002f;
constexpr float kLineStep = 0.001f;

constexpr int kPiece = 48;   // vertices; an even number

constexpr float kLineWidth = 0.71f;   // including a soft rim: 8 pixels on a screen 720 wide
constexpr Tessaro::Color kDeepestDirt = {184, 176, 228};   // factor of the colours at the bottom
constexpr Tessaro::Vector2 kShadow = {0.7f, -0.8f};        // from rock to its shadow on the dirt

}

SoilPainter::SoilPainter(float patternWidth) : mShape({patternWidth, kLineWidth, kDeepestDirt}) {
    for (const char* name : {"dirt", "rock", "driller_rock"})
        mLooks.emplace_back().outline = Tessaro::TextureManager::getManager()->getTexture(
            std::string("/Fluvo/Textures/material_outline_") + name + ".webp");
}

SoilPainter::~SoilPainter() {
    for (const Look& look : mLooks)
        for (const Strip* strip : {&look.body, &look.lines, &look.caps})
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
        if (mCap)
            _upload(mLooks[i].caps, mShape.layers()[i].caps);
    }
    glBindBuffer(GL_ARRAY_BUFFER, 0);
}

void SoilPainter::_upload(Strip& strip, const std::vector<SoilShape::Vertex>& vertices) {
    if (!strip.buffer)
        glGenBuffers(1, &strip.buffer);
    strip.vertices = vertices;
    strip.pieces.clear();
    const int count = int(vertices.size());
    for (int first = 0; first + 2 < count; first += kPiece) {
        Piece& piece = strip.pieces.emplace_back(Piece{first, std::min(kPiece + 2, count - first), {}});
        for (int i = first; i < first + piece.count; ++i)
            piece.box.expandToInclude(vertices[std::size_t(i)].position);
    }
    glBindBuffer(GL_ARRAY_BUFFER, strip.buffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof vertices[0]), vertices.data(),
                 GL_DYNAMIC_DRAW);
}

Tessaro::Color SoilPainter::shadeOfDirt(float depth) { return SoilShape::shadeAt(depth, kDeepestDirt); }

void SoilPainter::drawBodies(const std::function<void()>& drawOnDirt) const {
    glDepthFunc(GL_LESS);   // don't draw the band along an edge again where it overlaps cells
    for (std::size_t i = 0; i < mLooks.size(); ++i) {
        GraphicsGL::setBlending(false);
        _draw(mLooks[i].body, mLooks[i].pattern, float(i) * kLayerStep);
        if (i > 0)
            continue;
        // Draws slightly behind the dirt, and only where something nearer was drawn. So it is only visible on
        // dirt.
        GraphicsGL::blendPremultiplied();
        glDepthMask(GL_FALSE);
        glDepthFunc(GL_GREATER);
        glPushMatrix();
        glTranslatef(0, 0, -kLineStep);
        drawOnDirt();
        glPopMatrix();
        glDepthFunc(GL_LESS);
        glDepthMask(GL_TRUE);
        for (std::size_t rock = 1; rock < mLooks.size(); ++rock)
            // The lines make the corners of rock round.
            for (const Strip* strip : {&mLooks[rock].body, &mLooks[rock].lines})
                _drawShadow(*strip);
    }
    glDepthFunc(GL_LEQUAL);
    GraphicsGL::blendPremultiplied();
}

// Draws the shadow of rock on the dirt at its lower right. It is slightly behind the dirt, and only visible
// where something nearer was drawn: so it falls on nothing but dirt, and overlapping parts don't make it
// darker.
void SoilPainter::_drawShadow(const Strip& body) {
    if (body.vertices.empty())
        return;
    if (FrameTrace::isOnlyCompared())
        return FrameTrace::addStrip(body.vertices, 0, std::max(std::abs(kShadow.x), std::abs(kShadow.y)));
    GraphicsGL::blendPremultiplied();
    GraphicsGL::setTexturing(false);
    GraphicsGL::enableVertexArray();
    GraphicsGL::disableTextureCoordArray();
    GraphicsGL::disableColorArray();
    glColor4f(0.08f, 0.047f, 0.034f, 0.35f);
    glBindBuffer(GL_ARRAY_BUFFER, body.buffer);
    glVertexPointer(2, GL_FLOAT, sizeof(SoilShape::Vertex), nullptr);
    glDepthFunc(GL_GREATER);
    glPushMatrix();
    glTranslatef(kShadow.x, kShadow.y, -kLineStep);
    _drawSeen(body, kShadow);
    glPopMatrix();
    glDepthFunc(GL_LESS);
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    glColor4f(1, 1, 1, 1);
}

void SoilPainter::drawLines() const {
    GraphicsGL::blendPremultiplied();
    for (std::size_t i = 0; i < mLooks.size(); ++i)
        _draw(mLooks[i].lines, mLooks[i].outline, float(i) * kLayerStep + kLineStep);
    for (std::size_t i = 0; i < mLooks.size(); ++i)
        _draw(mLooks[i].caps, mCap, float(mLooks.size()) * kLayerStep);
}

void SoilPainter::_drawSeen(const Strip& strip, Tessaro::Vector2 offset) {
    int first = 0, end = 0;
    const auto draw = [&] {
        if (end > first)
            glDrawArrays(GL_TRIANGLE_STRIP, first, end - first);
    };
    for (const Piece& piece : strip.pieces) {
        if (!FrameTrace::isSeen({piece.box.min + offset, piece.box.max + offset}))
            continue;
        if (piece.first > end) {
            draw();
            first = piece.first;
        }
        end = piece.first + piece.count;
    }
    draw();
}

void SoilPainter::_draw(const Strip& strip, const SharedPtr<Tessaro::Texture>& texture, float depth) {
    if (strip.vertices.empty() || !texture)
        return;
    if (FrameTrace::isOnlyCompared())
        return FrameTrace::addStrip(strip.vertices, FrameTrace::lookOf(texture->getName()));
    using Vertex = SoilShape::Vertex;
    const auto at = [](std::size_t offset) { return reinterpret_cast<const void*>(offset); };
    GraphicsGL::setTexturing(true);
    GraphicsGL::bindTexture(texture->getName());
    GraphicsGL::enableVertexArray();
    GraphicsGL::enableTextureCoordArray();
    GraphicsGL::enableColorArray();
    glBindBuffer(GL_ARRAY_BUFFER, strip.buffer);
    glVertexPointer(2, GL_FLOAT, sizeof(Vertex), at(offsetof(Vertex, position)));
    glTexCoordPointer(2, GL_FLOAT, sizeof(Vertex), at(offsetof(Vertex, texture)));
    glColorPointer(4, GL_UNSIGNED_BYTE, sizeof(Vertex), at(offsetof(Vertex, color)));
    glPushMatrix();
    glTranslatef(0, 0, depth);
    _drawSeen(strip, {});
    glPopMatrix();
    glBindBuffer(GL_ARRAY_BUFFER, 0);
}

}
