/*
 * Writes a picture as a PNG file with stb_image_write, whose compressor is replaced by zlib at its
 * fastest level.
 */
#include "host/Picture.h"

#include <zlib.h>

#include <cstdlib>

namespace {

// Saving should be quick, so this uses the fastest compression, which makes files about a tenth larger.
unsigned char* compressQuickly(unsigned char* data, int size, int* compressedSize, int) {
    // The worst case for this size; compress2() then lowers it to the length really used.
    uLongf length = compressBound(size);
    auto* compressed = static_cast<unsigned char*>(std::malloc(length));
    if (compressed && compress2(compressed, &length, data, size, 1) != Z_OK) {
        std::free(compressed);
        return nullptr;
    }
    *compressedSize = int(length);
    // stb releases this with free(), so it must come from malloc().
    return compressed;
}

}

#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#define STBIW_ZLIB_COMPRESS compressQuickly
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

namespace Host {

bool Picture::savePng(const std::string& path) const {
    // A fixed filter spares stb from trying every filter on each row.
    stbi_write_force_png_filter = 1;
    return stbi_write_png(path.c_str(), width, height, 4, pixels.data(), width * 4) != 0;
}

}
