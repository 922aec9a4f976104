#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace Tessaro {

// How the graphics card stores a pixel.
enum class PixelFormat { RGBA8888, RGB565, RGBA5551, RGBA4444 };

// A picture in memory: four bytes per pixel (red, green, blue, alpha), row by row from the top.
struct Image {
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> pixels;
    std::optional<PixelFormat> readyFor;   // set for raw files, whose pixels already suit this format

    explicit operator bool() const { return !pixels.empty(); }
    const std::uint8_t* at(int x, int y) const { return &pixels[(std::size_t(y) * width + x) * 4]; }
    std::uint8_t* at(int x, int y) { return &pixels[(std::size_t(y) * width + x) * 4]; }
};

// Reads a picture file; this needs no graphics context. Empty if the file is missing or broken, which is
// logged.
Image readImage(const std::string& path);

// Reads the width and height of a WebP or PNG file without decoding it. Empty for other formats, and if the
// picture is too large.
std::optional<std::pair<int, int>> readImageSize(const std::string& name, const std::string& bytes);

// Decodes a picture file: WebP if the name ends with ".webp", raw pixels if it ends with ".tsrtex" or
// ".testex", otherwise PNG, JPEG, BMP or TGA.
Image decodeImage(const std::string& name, const std::string& bytes);

}
