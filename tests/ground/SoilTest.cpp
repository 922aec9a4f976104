#include "game/ground/Soil.h"
#include "tests/ground/PaintedSoil.h"

#include <gtest/gtest.h>

namespace Fluvo {
namespace {

TEST(SoilImage, EveryColourMeansItsNearest) {
    const std::uint8_t pixels[] = {120, 95, 50, 255, 40, 40, 250, 0, 254, 254, 254, 9};
    const SoilImage image(pixels, 3, 1, 3);
    EXPECT_EQ(image.cells, (std::vector<Material>{kDirt, kEmpty, kEmpty}));
    EXPECT_TRUE(image.seeds.empty());   // only one seed pixel in three becomes a particle
}

TEST(SoilImage, WidePicturesLoseBothSidesAndTurnByHalf) {
    std::vector<std::uint8_t> pixels(100 * 4 * 2, 255);
    const std::uint8_t dirt[] = {112, 91, 49};
    std::copy_n(dirt, 3, &pixels[10 * 4]);
    EXPECT_EQ(SoilImage(pixels.data(), 100, 2, 100, 80).cells[0], kDirt);
    EXPECT_EQ(SoilImage(pixels.data(), 100, 2, 100, 80, true).cells[159], kDirt);
}

TEST(SoilImage, APatchOfSeedsGivesOneParticleInThree) {
    const SoilImage image = paintSoil({"www", "www", "wwX"});
    EXPECT_EQ(image.seeds.size(), 2u);
    EXPECT_EQ(image.markers, (std::vector<GridCell>{{2, 2}}));
}

TEST(Soil, DiggingTellsWhatItCut) {
    Soil soil(paintSoil({"#####R", "####RR", "######"}), 1);
    const DigResult dug = soil.digSegment({-2.5f, 0}, {2.5f, 0}, only(kDirt), 0.9f);
    EXPECT_EQ(dug.materials, only(kDirt));
    EXPECT_EQ(dug.cut.size(), 4u);
    EXPECT_EQ(soil.materialAt({0, 0}), kEmpty);
    EXPECT_EQ(soil.materialAt({2.5f, 0}), kRock);
    EXPECT_EQ(soil.digSegment({0, 0}, {0, 0}, 0, 9).cut.size(), 0u);
}

}
}
