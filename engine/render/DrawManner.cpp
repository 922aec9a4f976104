#include "engine/render/DrawManner.h"

#include "engine/render/FrameTrace.h"
#include "engine/render/TextureTraits.h"

#include <cmath>

namespace Tessaro {

namespace {

constexpr float kLarge = 4096;   // area in pixels; smaller strips aren't checked for faster ways of drawing

void setFilter(GLint filter) {
    for (GLenum which : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, which, filter);
}

DrawManner lookClosely(std::span<const SpriteVertex> strip, GLuint texture, ColorMode colorMode) {
    constexpr float kNear = 0.01f;   // pixels
    const TextureTraits traits = TextureTraits::of(texture);
    DrawManner manner = {texture, colorMode, !texture || traits.isOpaque, texture && traits.isSmooth};
    manner.isOpaque = manner.isOpaque && colorMode == ColorMode::Multiply;
    // The offset from the picture's pixels to those of the frame. If it is the same whole number at every
    // vertex, the pixels match. The picture's rows go down, those of the frame go up.
    const Vector2 scale(float(traits.width), float(traits.height));
    Vector2 offset;
    for (std::size_t i = 0; i < strip.size() && (manner.isOpaque || manner.isExact); ++i) {
        const Vector2 texel = strip[i].uv * scale, pixel = FrameTrace::toPixels(strip[i].position);
        const Vector2 away(pixel.x - texel.x, pixel.y + texel.y);
        if (i == 0)
            offset = {std::round(away.x), std::round(away.y)};
        manner.isExact =
            manner.isExact && std::abs(away.x - offset.x) < kNear && std::abs(away.y - offset.y) < kNear;
        manner.isOpaque = manner.isOpaque && strip[i].color.a == 255;
    }
    return manner;
}

}

std::optional<DrawManner> DrawManner::of(std::span<const SpriteVertex> strip, GLuint texture,
                                         ColorMode colorMode) {
    if (strip.empty())
        return std::nullopt;
    // Two boxes are faster than one, because the processor can expand both at the same time.
    AABB odd(strip.front().position, strip.front().position);
    AABB even(strip.back().position, strip.back().position);
    for (std::size_t i = 0; i + 1 < strip.size(); i += 2) {
        odd.expandToInclude(strip[i].position);
        even.expandToInclude(strip[i + 1].position);
    }
    odd.expandToInclude(even);
    if (!FrameTrace::isSeen(odd))
        return std::nullopt;
    const Vector2 size = FrameTrace::toPixels(odd.max) - FrameTrace::toPixels(odd.min);
    if (std::abs(size.x * size.y) > kLarge)
        return lookClosely(strip, texture, colorMode);
    return DrawManner{texture, colorMode, false, false};
}

void DrawManner::draw(int first, int count, const GraphicsGL::BlendFunc& blend) const {
    // Opaque strips replace everything below them, except with blend functions that multiply (GL_DST_COLOR).
    const bool canHide = blend.destination == GL_ONE_MINUS_SRC_ALPHA && blend.source != GL_DST_COLOR;
    GraphicsGL::setTexturing(texture != 0);
    if (texture)
        GraphicsGL::bindTexture(texture);
    GraphicsGL::setTextureEnvMode(colorMode);
    if (colorMode == ColorMode::Add)
        GraphicsGL::setBlendFunc(true, GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    else if (isOpaque && canHide)
        GraphicsGL::setBlending(false);
    else
        GraphicsGL::setBlendFunc(true, blend.source, blend.destination);
    if (isExact)
        setFilter(GL_NEAREST);
    glDrawArrays(GL_TRIANGLE_STRIP, first, count);
    if (isExact)
        setFilter(GL_LINEAR);
}

}
