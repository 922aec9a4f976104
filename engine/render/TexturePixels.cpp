/*
 * Converts a decoded image into the bytes that OpenGL gets. toTexturePixels runs the steps:
 * recolour, clip, premultiply, the search for transparent pixels, and packing into 16 bits. Their
 * order matters: clip compares colours that aren't yet multiplied by alpha, and the search needs
 * the four bytes a pixel has before packing. An image with readyFor set skips all steps but the
 * packing, and uses the format named there instead of the one in the settings.
 */
#include "engine/render/TexturePixels.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace Tessaro {

namespace {

std::uint8_t toByte(float value) { return std::uint8_t(std::clamp(value, 0.0f, 255.0f)); }

void recolour(std::vector<std::uint8_t>& pixels, const TextureSettings& settings) {
    const float k = settings.brightness;
    for (std::uint8_t* p = pixels.data(); p != pixels.data() + pixels.size(); p += 4) {
        // Greyscale ignores the tint and keeps alpha. At brightness 1, (200, 100, 50) gives 60 +
        // 59 + 5.5, cut to 124.
        if (settings.greyscale) {
            p[0] = p[1] = p[2] = toByte((0.3f * p[0] + 0.59f * p[1] + 0.11f * p[2]) * k);
            continue;
        }
        // Alpha is scaled, too, by the brightness and the fourth factor.
        for (int channel = 0; channel < 4; ++channel)
            p[channel] = toByte(p[channel] * k * settings.tintFactors[channel]);
    }
}

// Clears pixels whose alpha is below the threshold and that are about as bright as the clip colour.
void clip(std::vector<std::uint8_t>& pixels, const TextureSettings& settings) {
    const auto lengthSquared = [](int r, int g, int b) { return float(r * r + g * g + b * b); };
    const Color color = settings.clipColor;
    const float target = lengthSquared(color.r, color.g, color.b);
    // The squared length of a colour with clipTolerance in each channel. With black and a
    // tolerance of 10 it is 300: (10, 10, 10) is near enough, (18, 0, 0) with 324 isn't.
    const float tolerance = 3 * settings.clipTolerance * settings.clipTolerance;
    for (std::uint8_t* p = pixels.data(); p != pixels.data() + pixels.size(); p += 4)
        if (p[3] != 255 && p[3] / 255.0f < settings.alphaClip &&
            std::abs(lengthSquared(p[0], p[1], p[2]) - target) <= tolerance)
            std::memset(p, 0, 4);
}

// Multiplies the colours by their alpha, and rounds. Loading a picture spends most of its time here, so red
// and blue are computed in one word, and the compiler can process several pixels at once.
void premultiply(std::vector<std::uint8_t>& pixels) {
    constexpr std::uint32_t kRedAndBlue = 0x00ff00ff, kHalf = 0x00800080;
    for (std::size_t at = 0; at + 4 <= pixels.size(); at += 4) {
        std::uint32_t pixel;
        std::memcpy(&pixel, &pixels[at], 4);
        // Expects a little-endian word, with alpha in the top byte and red in the lowest.
        const std::uint32_t alpha = pixel >> 24;
        std::uint32_t redAndBlue = (pixel & kRedAndBlue) * alpha + kHalf;
        // Adding the high byte before the shift divides by 255 with rounding: 200 at alpha 128
        // gives 25728, plus 100 is 25828, and its high byte is 100. The sum is at most 65153 +
        // 254, which fits 16 bits, so red never carries into blue.
        redAndBlue = (redAndBlue + (redAndBlue >> 8 & kRedAndBlue)) >> 8 & kRedAndBlue;
        std::uint32_t green = (pixel >> 8 & 0xff) * alpha + 128;
        green = (green + (green >> 8)) & 0xff00;
        pixel = redAndBlue | green | alpha << 24;
        std::memcpy(&pixels[at], &pixel, 4);
    }
}

bool isOpaque(const std::vector<std::uint8_t>& pixels) {
    for (std::size_t at = 3; at < pixels.size(); at += 4)
        if (pixels[at] != 255)
            return false;
    return true;
}

std::uint16_t pack(const std::uint8_t* p, PixelFormat format) {
    switch (format) {
    case PixelFormat::RGB565:
        return std::uint16_t(p[0] / 8 << 11 | p[1] / 4 << 5 | p[2] / 8);
    case PixelFormat::RGBA5551:
        // Alpha has a single bit, set from 129 up.
        return std::uint16_t(p[0] / 8 << 11 | p[1] / 8 << 6 | p[2] / 8 << 1 | (p[3] > 128));
    default:
        return std::uint16_t(p[0] / 16 << 12 | p[1] / 16 << 8 | p[2] / 16 << 4 | p[3] / 16);
    }
}

std::vector<std::uint8_t> packed(const std::vector<std::uint8_t>& pixels, PixelFormat format) {
    std::vector<std::uint8_t> words(pixels.size() / 2);
    for (std::size_t i = 0; i < words.size(); i += 2) {
        // Two bytes go out for four that come in: the word at 6 is made from the pixel at 12.
        const std::uint16_t word = pack(&pixels[i * 2], format);
        std::memcpy(&words[i], &word, 2);
    }
    return words;
}

}

PixelLayout layoutOf(PixelFormat format) {
    switch (format) {
    case PixelFormat::RGB565:
        return {GL_RGB, GL_UNSIGNED_SHORT_5_6_5};
    case PixelFormat::RGBA5551:
        return {GL_RGBA, GL_UNSIGNED_SHORT_5_5_5_1};
    case PixelFormat::RGBA4444:
        return {GL_RGBA, GL_UNSIGNED_SHORT_4_4_4_4};
    default:
        return {GL_RGBA, GL_UNSIGNED_BYTE};
    }
}

TexturePixels toTexturePixels(Image image, const TextureSettings& settings) {
    if (!image.readyFor) {
        if (settings.greyscale || settings.tint)
            recolour(image.pixels, settings);
        if (settings.premultiplyAlpha) {
            if (settings.alphaClip > 0)
                clip(image.pixels, settings);
            premultiply(image.pixels);
        }
    }
    const PixelFormat format = image.readyFor.value_or(settings.format);
    // A prepared picture isn't searched; its format decides.
    const bool opaque = image.readyFor ? format == PixelFormat::RGB565 : isOpaque(image.pixels);
    if (format != PixelFormat::RGBA8888)
        image.pixels = packed(image.pixels, format);
    return {image.width, image.height, std::move(image.pixels), format, opaque};
}

TexturePixels TexturePixels::getEdge(bool right) const {
    // Neither side may be 0. For 4 x 2 pixels of two bytes, a row has 8 bytes, and the last column
    // is bytes 6 to 7 and 14 to 15.
    const std::size_t pixel = bytes.size() / (std::size_t(width) * height), row = pixel * width;
    if (!right)
        return {width, 1, {bytes.end() - std::ptrdiff_t(row), bytes.end()}, format};
    TexturePixels edge{1, height, {}, format};
    for (std::size_t end = row; end <= bytes.size(); end += row)
        edge.bytes.insert(edge.bytes.end(), &bytes[end - pixel], &bytes[end - pixel] + pixel);
    return edge;
}

}
