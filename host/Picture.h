#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Host {

// Pixels as the player sees them: row by row from the top, four bytes each (red, green, blue, alpha).
struct Picture {
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> pixels;

    const std::uint8_t* at(int x, int y) const { return &pixels[(std::size_t(y) * width + x) * 4]; }
    bool savePng(const std::string& path) const;   // false if the file can't be written
};

}
