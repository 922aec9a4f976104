/*
 * Tests how pictures turn into soil cells, seeds and markers, how a Soil cleans and digs those
 * cells, and how an Outline traces their edges. Most cases paint a picture as rows of letters: d
 * is dirt, r is rock, a is algae and a dot is empty. paintSoil() makes a SoilImage of them, which
 * is handed to a Soil or read by an Outline. The result comes back through rowsOf() or outlineOf()
 * in a form that can be compared with a painted expectation.
 */
#include "game/ground/Soil.h"
#include "tests/ground/PaintedSoil.h"

#include <gtest/gtest.h>

namespace Fluvo {
namespace {

TEST(SoilImage, UnknownColoursCountAsTheNearestKnownOne) {
    // Three pixels of four bytes. The first differs from the dirt colour 112, 91, 49 by only 8, 4
    // and 1, so it counts as dirt.
    const std::uint8_t pixels[] = {120, 95, 50, 255, 40, 40, 250, 0, 254, 254, 254, 9};
    const SoilImage image(pixels, 3, 1, 3);
    EXPECT_EQ(image.cells, (std::vector<Material>{kDirt, kEmpty, kEmpty}));
    EXPECT_TRUE(image.seeds.empty());   // only one seed pixel in three becomes a particle
}

TEST(SoilImage, WidePicturesAreCroppedAndCanBeUpsideDown) {
    std::vector<std::uint8_t> pixels(100 * 4 * 2, 255);
    const std::uint8_t dirt[] = {112, 91, 49};
    // Pixel 10 of the upper row is the first one that is kept: of 100 columns 80 remain, so (100 -
    // 80) / 2 = 10 are cut off on the left.
    std::copy_n(dirt, 3, &pixels[10 * 4]);
    EXPECT_EQ(SoilImage(pixels.data(), 100, 2, 100, 80).cells[0], kDirt);
    // Upside down is half a turn, not a mirror image: column 0 of row 0 lands in column 79 of row
    // 1, which is 80 + 79 = 159.
    EXPECT_EQ(SoilImage(pixels.data(), 100, 2, 100, 80, true).cells[159], kDirt);
}

TEST(SoilImage, APatchOfSeedsGivesOneParticleInThree) {
    const SoilImage image = paintSoil({"www", "www", "wwx"});
    // Eight seeds give 8 / 3 = 2 particles, rounded down. The x is a marker and no seed.
    EXPECT_EQ(image.seeds.size(), 2u);
    EXPECT_EQ(image.markers, (std::vector<GridCell>{{2, 2}}));
}

TEST(SoilImage, AMissingPictureGivesALevelOfAir) {
    const SoilImage image = SoilImage::load("/Fluvo/Levels/no_such_level.png", 80);
    EXPECT_EQ(image.columns, 80);
    EXPECT_EQ(image.cells, std::vector<Material>(80 * 120, kEmpty));
}

TEST(Soil, DiggingTellsWhatItCut) {
    Soil soil(paintSoil({"dddddr", "ddddrr", "dddddd"}), 1);
    // The origin is the middle of the 6 x 3 cells, so the segment runs through the centres of the
    // middle row. The rows beside it are 1 away, beyond the radius of 0.9. Four of the six cells
    // in that row are dirt.
    const DigResult dug = soil.digSegment({-2.5f, 0}, {2.5f, 0}, only(kDirt), 0.9f);
    EXPECT_EQ(dug.materials, only(kDirt));
    EXPECT_EQ(dug.cut.size(), 4u);
    EXPECT_EQ(soil.materialAt({0, 0}), kEmpty);
    EXPECT_EQ(soil.materialAt({2.5f, 0}), kRock);
    // An empty set of materials cuts nothing, even with a radius that covers the whole soil. The
    // same goes for a negative radius.
    EXPECT_EQ(soil.digSegment({0, 0}, {0, 0}, 0, 9).cut.size(), 0u);
    EXPECT_EQ(soil.digSegment({-2.5f, 1}, {2.5f, 1}, only(kDirt), -0.9f).cut.size(), 0u);
}

TEST(Soil, RemovesCrumbsAndWidensCracks) {
    const struct {
        const char* name;
        std::vector<std::string_view> painted;
        std::vector<std::string> left;
    } cases[] = {
        {"a crack becomes two cells wide",
         {"ddddd", "dd.dd", "dd.dd", "dd.dd", "dd.dd", "dd.dd", "ddddd"},
         {"ddddd", "dd..d", "dd..d", "dd..d", "dd..d", "dd..d", "ddddd"}},
        {"crumbs of one and four cells are removed",
         {"........", ".d...dd.", ".....dd.", "........"},
         {"........", "........", "........", "........"}},
        {"a hole of one cell grows",
         {"ddddd", "ddddd", "dd.dd", "ddddd", "ddddd"},
         {"ddddd", "d...d", "d...d", "d...d", "ddddd"}},
        {"single algae is removed, algae beside other algae stays",
         {"....", ".a..", "....", "..a.", ".a.."},
         {"....", "....", "....", "..a.", ".a.."}},
        {"rock stays as it is", {"rrrrr", "rr.rr", "rr.rr", "rrrrr"}, {"rrrrr", "rr.rr", "rr.rr", "rrrrr"}},
    };
    // The constructor alone cleans the cells, without digging or refresh().
    for (const auto& c : cases)
        EXPECT_EQ(rowsOf(Soil(paintSoil(c.painted), 1)), c.left) << c.name;
}

TEST(Soil, DiggingDoesNotOpenThinWallsOfRock) {
    Soil soil(paintSoil({"dddddddddddd", "dddddddddddd", "ddddrrrrdddd", "dddrrrrrrddd", "ddrrddddrrdd",
                         "drrddddddrrd", "rrddddddddrr", "rrddddddddrr"}),
              1);
    // The radius of 9 covers the whole picture, whose cells lie within 4 of the segment. The dirt
    // under the arch goes as well, as rock doesn't shield what is behind it.
    soil.digSegment({-6, 0}, {6, 0}, only(kDirt), 9);
    soil.refresh();
    EXPECT_EQ(rowsOf(soil),
              (std::vector<std::string>{"............", "............", "....rrrr....", "...rrrrrr...",
                                        "..rr....rr..", ".rr......rr.", "rr........rr", "rr........rr"}));
}

// Returns the corners of each line, in cells. The top is at y = 0, and y is negative below it.
std::vector<std::vector<Vector2>> outlineOf(const std::vector<std::string_view>& rows) {
    const SoilImage image = paintSoil(rows);
    Outline outline(only(kDirt), kOpenGround);
    // The extent equals the number of cells, so a cell is one unit wide, and the negative height
    // makes the rows run downwards.
    outline.walk(Grid({0, 0}, image.columns, image.rows, float(image.columns), -float(image.rows)),
                 image.cells, {});
    std::vector<std::vector<Vector2>> lines;
    for (const Outline::Line& line : outline.lines()) {
        lines.emplace_back();
        for (const Outline::Point& point : outline.pointsOf(line))
            lines.back().push_back(point.position);
    }
    return lines;
}

TEST(Outline, FollowsEdgesAndCutsCorners) {
    using Lines = std::vector<std::vector<Vector2>>;
    // Lines run with the open side above them, from left to right. A closed one such as the block
    // doesn't repeat its first point, and edges of the picture itself, such as the sides of the
    // floor, aren't traced.
    const struct {
        const char* name;
        std::vector<std::string_view> rows;
        Lines lines;
    } cases[] = {
        {"block",
         {"........", "........", "..dddd..", "..dddd..", "..dddd..", "..dddd..", "........", "........"},
         {{{2, -2}, {6, -2}, {6, -6}, {2, -6}}}},
        {"floor", {"........", "........", "........", "dddddddd", "dddddddd"}, {{{0, -3}, {8, -3}}}},
        {"stairs",
         {"........", "......dd", "....dddd", "..dddddd", "dddddddd", "dddddddd"},
         {{{0, -4}, {2, -3}, {4, -2}, {6, -1}, {8, -1}}}},
        {"pit",
         {"............", "............", "dddd....dddd", "dddd....dddd", "dddd....dddd", "dddddddddddd",
          "dddddddddddd"},
         {{{0, -2}, {4, -2}, {5, -4}, {6, -5}, {7, -4}, {8, -2}, {12, -2}}}},
    };
    for (const auto& c : cases) {
        const Lines lines = outlineOf(c.rows);
        // Stops here if the numbers differ, because the loop below uses the same index for both
        // lists.
        ASSERT_EQ(lines.size(), c.lines.size()) << c.name;
        for (std::size_t i = 0; i < lines.size(); ++i) {
            std::string found;
            for (Vector2 p : lines[i])
                found += " (" + std::to_string(p.x) + " " + std::to_string(p.y) + ")";
            EXPECT_EQ(lines[i], c.lines[i]) << c.name << found;
        }
    }
}

}
}
