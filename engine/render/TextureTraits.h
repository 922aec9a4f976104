#pragma once

#include "host/OpenGL.h"

#include <cstdint>

namespace Tessaro {

// What spares the graphics card work when a texture is drawn. Kept by its GL name, for all threads.
struct alignas(8) TextureTraits {
    std::uint16_t width = 0;   // of its storage
    std::uint16_t height = 0;
    bool isOpaque = false;   // all that was put there
    bool isSmooth = false;   // between its pixels, and without smaller copies

    static void set(GLuint texture, const TextureTraits& traits);
    static TextureTraits of(GLuint texture);   // none for one that nobody described
};

}
