#pragma once

#include "host/OpenGL.h"

#include <cstdint>

namespace Tessaro {

// Properties of a texture from which DrawManner finds faster ways to draw it. All threads can read them by
// the texture's GL name.
struct alignas(8) TextureTraits {
    std::uint16_t width = 0;   // of the whole texture
    std::uint16_t height = 0;
    bool isOpaque = false;   // its whole picture is opaque
    bool isSmooth = false;   // filtered linearly, without mipmaps

    static void set(GLuint texture, const TextureTraits& traits);
    static TextureTraits of(GLuint texture);   // the default values for an unknown texture
};

}
