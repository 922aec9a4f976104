#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace Tessaro {

// How the graphics card keeps a pixel.
enum class PixelFormat { RGBA8888, RGB565, RGBA5551, RGBA4444 };

// A picture in plain memory: four bytes a pixel (red, green, blue, alpha), row by row from the top.
struct Image {
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> pixels;
    std::optional<PixelFormat> readyFor;   // a raw container holds them as the card shall keep them

    explicit operator bool() const { return !pixels.empty(); }
    const std::uint8_t* at(int x, int y) const { return &pixels[(std::size_t(y) * width + x) * 4]; }
    std::uint8_t* at(int x, int y) { return &pixels[(std::size_t(y) * width + x) * 4]; }
};

// Reads a file as it is, without graphics. Empty, with a line in the log, when it is missing or broken.
Image readImage(const std::string& path);

// What its first bytes say, without decoding it: width and height. Nothing for a format that takes longer.
std::optional<std::pair<int, int>> readImageSize(const std::string& name, const std::string& bytes);

// Of a file that was read; its name tells the format and stands in the log. Knows WebP, PNG, JPEG and
// the engine's raw container.
Image decodeImage(const std::string& name, const std::string& bytes);

}
