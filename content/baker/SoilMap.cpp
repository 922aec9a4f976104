// x.soil becomes x.png, the picture from which a level's ground is built. Each letter is a cell, and each
// line is a row. If a line is short, the rest of the row is open.

#include "content/baker/Image.h"
#include "content/baker/Rules.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

namespace Baker {

namespace {

constexpr struct {
    char letter;
    std::uint8_t red, green, blue;
} kCells[] = {
    {'.', 255, 255, 255},   // open
    {'d', 112, 91, 49},     // dirt
    {'r', 71, 71, 71},      // rock
    {'R', 91, 80, 61},      // rock that only the driller breaks
    {'a', 25, 139, 38},     // algae
    {'c', 178, 8, 21},      // coal
    {'x', 255, 234, 0},     // the space that a friend takes up: solid, not drawn
    // these are open, with a drop in them
    {'w', 43, 33, 254},    // water
    {'s', 0, 3, 143},      // steam
    {'p', 139, 25, 135},   // poisoned water
    {'o', 190, 101, 47},   // ooze
    {'m', 63, 50, 27},     // mud
};

std::vector<File> bake(const Source& source) {
    std::vector<std::string> rows;
    std::istringstream text(source.bytes);
    for (std::string row; std::getline(text, row);)
        rows.push_back(row);
    if (rows.empty() || rows[0].empty())
        throw std::runtime_error("an empty soil map");

    Image image(int(rows[0].size()), int(rows.size()));
    for (int y = 0; y < image.height; ++y) {
        if (rows[y].size() != rows[0].size())
            throw std::runtime_error("line " + std::to_string(y + 1) + " has " +
                                     std::to_string(rows[y].size()) + " letters, but line 1 has " +
                                     std::to_string(rows[0].size()));
        for (int x = 0; x < image.width; ++x) {
            const char letter = rows[y][x];
            const auto cell = std::find_if(std::begin(kCells), std::end(kCells),
                                           [&](const auto& known) { return known.letter == letter; });
            if (cell == std::end(kCells))
                throw std::runtime_error("line " + std::to_string(y + 1) + " has an unknown letter " +
                                         letter);
            std::uint8_t* pixel = image.at(x, y);
            pixel[0] = cell->red;
            pixel[1] = cell->green;
            pixel[2] = cell->blue;
            pixel[3] = 255;
        }
    }
    return {{source.pathWithout(".soil") + ".png", encodePng(image)}};
}

}

void bakeSoilMap(const Source& source, std::vector<Task>& tasks) {
    tasks.push_back({source.path, source.bytes, [source] { return bake(source); }});
}

}
