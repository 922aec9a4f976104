#pragma once

#include "engine/render/TextureSettings.h"

namespace Tessaro {

// The GL names of a pixel format.
struct PixelLayout {
    GLenum format;
    GLenum type;
};
PixelLayout layoutOf(PixelFormat format);

struct TexturePixels {
    int width;
    int height;
    std::vector<std::uint8_t> bytes;

    TexturePixels getEdge(bool right) const;   // the last column, or the last row
};
TexturePixels toTexturePixels(Image image, const TextureSettings& settings);

}
