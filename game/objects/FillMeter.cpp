/*
 * Draws a sprite's current frame as one quad with two textures at once: the sprite on unit 0 and
 * the meter on unit 1, which mixes the meter into the sprite's colour. The blending and the set-up
 * of unit 1 are put back at the end, since later drawing shares that state. `meter` must not be
 * null; a sprite without a frame or texture draws nothing.
 */
#include "game/objects/FillMeter.h"

#include "engine/render/FrameTrace.h"
#include "engine/render/GraphicsGL.h"
#include "engine/render/Texture.h"
#include "engine/scene/Sprite.h"

#include <span>

namespace Fluvo {

using namespace Tessaro;

void drawFillMeter(const Sprite& sprite, const SharedPtr<Texture>& meter, const Rect& fill, Color color) {
    const SpriteAnimation* animation = sprite.getCurrentAnimation();
    const SpriteFrame* frame = animation ? animation->getCurrentFrame() : nullptr;
    if (!frame || !frame->texture)
        return;

    struct Vertex {
        Vector2 position, spriteUV, meterUV;
        Color color;
    } strip[4];
    // Maps a fraction of the picture to the part of the texture that holds it: with UVs from 0.5
    // to 1, 0.5 becomes 0.75.
    const auto uvAt = [](const Texture& texture, Vector2 part) {
        return texture.getUVMin() + part * (texture.getUVMax() - texture.getUVMin());
    };
    const Vector2 kCorners[4] = {{0, 1}, {1, 1}, {0, 0}, {1, 0}};
    for (int i = 0; i < 4; ++i) {
        // With size (10, 20) and no offset, corner (0, 1) lies at (-5, 10).
        const Vector2 corner = frame->offset + frame->size * (kCorners[i] - Vector2(0.5f, 0.5f));
        strip[i] = {sprite.childToWorld(Vector3(corner)).xy(), uvAt(*frame->texture, kCorners[i]),
                    uvAt(*meter, fill.corner + fill.size * kCorners[i]), color};
    }

    // In this mode the quad is only recorded, and the function returns before it changes any GL
    // state.
    if (FrameTrace::isOnlyCompared())
        return FrameTrace::addStrip(std::span<const Vertex>(strip),
                                    FrameTrace::lookOf(frame->texture->getName(), meter->getName()));

    const GraphicsGL::State before = GraphicsGL::getState();
    GraphicsGL::setBlendFunc(true, GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    GraphicsGL::enableVertexArray();
    GraphicsGL::enableColorArray();
    glVertexPointer(2, GL_FLOAT, sizeof(Vertex), &strip->position);
    glColorPointer(4, GL_UNSIGNED_BYTE, sizeof(Vertex), &strip->color);

    const struct {
        GLuint texture;
        const Vector2* uv;
    } units[2] = {{frame->texture->getName(), &strip->spriteUV}, {meter->getName(), &strip->meterUV}};
    for (int unit = 0; unit < 2; ++unit) {
        GraphicsGL::setActiveTextureUnit(unit);
        GraphicsGL::setTexturing(true);
        GraphicsGL::bindTexture(units[unit].texture);
        GraphicsGL::enableTextureCoordArray();
        glTexCoordPointer(2, GL_FLOAT, sizeof(Vertex), units[unit].uv);
    }
    // Colour: the meter where it is opaque, else the sprite. Alpha: the sprite's.
    const GLint combine[][2] = {
        {GL_TEXTURE_ENV_MODE, GL_COMBINE}, {GL_COMBINE_RGB, GL_INTERPOLATE},  {GL_SRC0_RGB, GL_TEXTURE},
        {GL_OPERAND0_RGB, GL_SRC_COLOR},   {GL_SRC1_RGB, GL_PREVIOUS},        {GL_OPERAND1_RGB, GL_SRC_COLOR},
        {GL_SRC2_RGB, GL_TEXTURE},         {GL_OPERAND2_RGB, GL_SRC_ALPHA},   {GL_COMBINE_ALPHA, GL_REPLACE},
        {GL_SRC0_ALPHA, GL_PREVIOUS},      {GL_OPERAND0_ALPHA, GL_SRC_ALPHA},
    };
    // This applies to the active unit, which is still 1 after the loop. A meter alpha of 0.25
    // gives a quarter meter and three quarters sprite.
    for (const auto& [parameter, value] : combine)
        glTexEnvi(GL_TEXTURE_ENV, GLenum(parameter), value);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);

    // Must come before unit 0 is selected, or unit 1 would go on mixing the meter into later
    // draws.
    glTexEnvi(GL_TEXTURE_ENV, GL_TEXTURE_ENV_MODE, GL_MODULATE);
    GraphicsGL::setTexturing(false);
    GraphicsGL::disableTextureCoordArray();
    GraphicsGL::setActiveTextureUnit(0);
    GraphicsGL::setBlendFunc(before.blendEnabled, before.blendFunc.source, before.blendFunc.destination);
}

}
