#pragma once

#include "game/data/Kinds.h"
#include "game/ground/Grid.h"
#include "game/ground/Material.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Fluvo {

// The painted soil of a level: one pixel per cell, row 0 at the top, with a palette of twelve colours.
class SoilImage {
public:
    struct Seed {
        GridCell cell;
        FluidType kind;
    };

    // `pixels` are RGBA; `stride` is the distance between rows in pixels. A picture wider than `maxColumns`
    // is cropped on both sides. `upsideDown` turns it by 180 degrees.
    SoilImage(const std::uint8_t* pixels, int width, int height, int stride, int maxColumns = 1 << 30,
              bool upsideDown = false);
    // If the file is missing or broken, this is logged and the level is full of air.
    static SoilImage load(const std::string& path, int maxColumns, bool upsideDown = false);

    int columns = 0;
    int rows = 0;
    std::vector<Material> cells;     // row by row
    std::vector<Seed> seeds;         // one particle each
    std::vector<GridCell> markers;   // the first and the last marker; the friend stands between them
};

}
