#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Baker {

// Pixels as in a picture file: red, green, blue and alpha. Colours aren't multiplied by alpha.
struct Image {
    Image(int width, int height) : width(width), height(height), pixels(std::size_t(width) * height * 4) {}

    std::uint8_t* at(int x, int y) { return &pixels[(std::size_t(y) * width + x) * 4]; }

    int width;
    int height;
    std::vector<std::uint8_t> pixels;
};

std::string encodeWebp(const Image& image);
std::string encodePng(const Image& image);
std::string encode(const Image& image, const std::string& path);   // the path's ending selects the format

}
