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
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> bytes;
    PixelFormat format = PixelFormat::RGBA8888;
    bool isOpaque = false;

    TexturePixels getEdge(bool right) const;   // true: the last column; false: the last row
};
TexturePixels toTexturePixels(Image image, const TextureSettings& settings);

}
