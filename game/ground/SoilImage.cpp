/*
 * Turns a painted picture into the start of a level: a material for each cell, the places of the
 * first fluid particles and up to two markers. Each pixel is matched with the palette, and the
 * meaning of the entry decides which of these lists it feeds. load() reads the file and hands its
 * pixels to the constructor, which does all the work and keeps no pointer to them.
 */
#include "game/ground/SoilImage.h"

#include "engine/core/ColorTools.h"
#include "engine/core/Logger.h"
#include "engine/files/FileManager.h"
#include "engine/render/Image.h"

namespace Fluvo {
namespace {

using Tessaro::Color;

enum Meaning { IsGround, IsMarker, IsSeed };

// A pixel has the meaning of the most similar colour.
constexpr struct Entry {
    Color colour;
    Meaning meaning;
    // A Material for ground and markers, a FluidType for seeds; `meaning` must be checked before
    // the cast.
    int value;
} kPalette[] = {
    {{255, 255, 255}, IsGround, kEmpty}, {{112, 91, 49}, IsGround, kDirt},
    {{71, 71, 71}, IsGround, kRock},     {{91, 80, 61}, IsGround, kDrillerRock},
    {{25, 139, 38}, IsGround, kAlgae},   {{178, 8, 21}, IsGround, kCoal},
    {{255, 234, 0}, IsMarker, kFixed},   {{43, 33, 254}, IsSeed, kWater},
    {{0, 3, 143}, IsSeed, kSteam},       {{139, 25, 135}, IsSeed, kPoison},
    {{190, 101, 47}, IsSeed, kOoze},     {{63, 50, 27}, IsSeed, kMud},
};

const Entry& meaningOf(const std::uint8_t* pixel) {
    // The fourth byte, alpha, has no influence.
    return Tessaro::nearestPaletteColor({pixel[0], pixel[1], pixel[2]}, kPalette, &Entry::colour);
}

}

SoilImage::SoilImage(const std::uint8_t* pixels, int width, int height, int stride, int maxColumns,
                     bool upsideDown)
    : columns(std::min(width, maxColumns)), rows(height) {
    // With a width of 100 and at most 60 columns, 20 pixels are skipped on the left, and columns
    // 20 to 79 remain.
    const int first = (width - columns) / 2;
    cells.reserve(std::size_t(columns) * std::size_t(rows));
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            const int x = first + (upsideDown ? columns - 1 - column : column);
            const int y = upsideDown ? rows - 1 - row : row;
            const auto& entry =
                meaningOf(pixels + (std::size_t(y) * std::size_t(stride) + std::size_t(x)) * 4);
            cells.push_back(entry.meaning == IsSeed ? kEmpty : Material(entry.value));
            // Painted fluid leaves air in its cell, and only every third cell of a row gets a
            // particle, shifted by one from row to row: columns 1, 4 and 7 in row 4.
            if (entry.meaning == IsSeed && column % 3 == row % 3)
                seeds.push_back({{column, row}, FluidType(entry.value)});
            if (entry.meaning == IsMarker) {
                // The second place is freed for each further marker, so the first one found stays
                // and the latest one replaces the other.
                if (markers.size() == 2)
                    markers.pop_back();
                markers.push_back({column, row});
            }
        }
}

SoilImage SoilImage::load(const std::string& path, int maxColumns, bool upsideDown) {
    Tessaro::Image image;
    if (Tessaro::FileManager::getInstancePtr()->fileExists(path))
        image = Tessaro::readImage(path);
    else
        Tessaro::Logger::printf("Fluvo", Tessaro::Logger::Warn, "%s is missing: the level has no soil\n",
                                path.c_str());
    // White is the palette's colour for empty ground, so this picture gives a level of air, half
    // as high again as it is wide.
    if (!image) {
        image.width = maxColumns;
        image.height = maxColumns * 3 / 2;
        image.pixels.assign(std::size_t(image.width) * std::size_t(image.height) * 4, 255);
    }
    return SoilImage(image.pixels.data(), image.width, image.height, image.width, maxColumns, upsideDown);
}

}
