#pragma once

#include "game/ground/FluidKind.h"
#include "game/ground/Grid.h"
#include "game/ground/Material.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Fluvo {

// A level's soil as it is painted: one pixel a cell, row 0 on top, colours from a palette of twelve.
class SoilImage {
public:
    struct Seed {
        GridCell cell;
        FluidType kind;
    };

    // `pixels` are RGBA, `stride` pixels lie from one row to the next. A picture wider than `maxColumns`
    // loses the same on both sides; `upsideDown` gives it half a turn.
    SoilImage(const std::uint8_t* pixels, int width, int height, int stride, int maxColumns = 1 << 30,
              bool upsideDown = false);
    // A missing or broken file is one line in the log and a level full of air.
    static SoilImage load(const std::string& path, int maxColumns, bool upsideDown = false);

    int columns = 0;
    int rows = 0;
    std::vector<Material> cells;     // row by row
    std::vector<Seed> seeds;         // one particle each
    std::vector<GridCell> markers;   // the first and the last one: the friend stands between them
};

}
