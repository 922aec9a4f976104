#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Tessaro {

// A picture in plain memory: four bytes a pixel (red, green, blue, alpha), row by row from the top.
struct Image {
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> pixels;

    explicit operator bool() const { return !pixels.empty(); }
    const std::uint8_t* at(int x, int y) const { return &pixels[(std::size_t(y) * width + x) * 4]; }
    std::uint8_t* at(int x, int y) { return &pixels[(std::size_t(y) * width + x) * 4]; }
};

// Empty, with a line in the log, when the file is missing or broken. Needs no graphics.
Image readImage(const std::string& path);

}
