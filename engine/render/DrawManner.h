#pragma once

#include "engine/core/Color.h"
#include "engine/core/Vector2.h"
#include "engine/render/GraphicsGL.h"

#include <optional>
#include <span>

namespace Tessaro {

struct SpriteVertex {
    Vector2 position;
    Vector2 uv;
    Color color;
};

// How a triangle strip is drawn. Large ones are checked for faster ways of drawing.
struct DrawManner {
    GLuint texture;   // 0: none
    ColorMode colorMode;
    bool isOpaque;   // nothing below is visible
    bool isExact;    // the picture's pixels match those of the frame, so nothing must be interpolated

    // Empty if the strip is outside of the part of the frame that is being drawn.
    static std::optional<DrawManner> of(std::span<const SpriteVertex> strip, GLuint texture,
                                        ColorMode colorMode);

    // Draws vertices of the current arrays. ColorMode::Add uses its own blend function instead of `blend`.
    void draw(int first, int count, const GraphicsGL::BlendFunc& blend) const;

    bool operator==(const DrawManner&) const = default;
};

}
