/*
 * Stores a small record for each GL texture name below 8192 in a table of atomics; larger names
 * are ignored and read back as defaults.
 */
#include "engine/render/TextureTraits.h"

#include <array>
#include <atomic>

namespace Tessaro {

namespace {

std::array<std::atomic<TextureTraits>, 8192> sTraits;   // GL names are small numbers

}

void TextureTraits::set(GLuint texture, const TextureTraits& traits) {
    if (texture < sTraits.size())
        sTraits[texture].store(traits, std::memory_order_relaxed);
}

TextureTraits TextureTraits::of(GLuint texture) {
    return texture < sTraits.size() ? sTraits[texture].load(std::memory_order_relaxed) : TextureTraits();
}

}
