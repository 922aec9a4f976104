#pragma once

#include "engine/render/TextureSettings.h"

namespace Tessaro {

// The GL names of a pixel format.
struct PixelLayout {
    GLenum format;
    GLenum type;
};
PixelLayout layoutOf(PixelFormat format);

// Sides are powers of two. The picture lies in the corner, its last row and column are repeated once beyond
// it, so that nothing foreign shines in at its edge.
struct TexturePixels {
    int width;
    int height;
    std::vector<std::uint8_t> bytes;
};
TexturePixels toTexturePixels(Image image, const TextureSettings& settings);

}
