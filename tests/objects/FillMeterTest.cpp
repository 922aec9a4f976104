/*
 * Draws meters and rings on a test canvas and checks single pixels of the result. The tiny
 * textures have hard halves, so each pixel tells which texture it came from and whether the shape
 * cut it off. The points are chosen well inside the areas, away from edges where colours could
 * blend.
 */
#include "game/objects/FillMeter.h"
#include "engine/render/ProgrammaticTexture2D.h"
#include "engine/render/Projection.h"
#include "engine/render/SpriteBatch.h"
#include "engine/scene/Sprite.h"
#include "game/objects/FillRing.h"
#include "tests/TestCanvas.h"

namespace Fluvo {
namespace {

using namespace Tessaro;

TEST(FillMeter, FillsTheShapeOfTheSpriteToItsLevel) {
    TestCanvas canvas;
    useScreenProjection();
    // The left half of the sprite is white, the right half clear; the lower half of the meter is blue.
    const auto shape =
        ProgrammaticTexture2D::create("shape", Image{2, 1, {255, 255, 255, 255, 0, 0, 0, 0}, {}});
    const auto meter = ProgrammaticTexture2D::create("meter", Image{1, 2, {0, 0, 0, 0, 0, 0, 255, 255}, {}});
    // Covers 60 to 140 in both directions, so 65 and 135 lie just inside its corners.
    const Sprite sprite("duck", shape, {100, 100}, {80, 80});
    drawFillMeter(sprite, meter, {{0, 0}, {1, 1}});
    const auto colorAt = [&](int x, int y) {
        const std::uint8_t* pixel = canvas.at(x, y);
        return std::vector<int>{pixel[0], pixel[1], pixel[2]};
    };
    EXPECT_EQ(colorAt(65, 65), (std::vector<int>{255, 255, 255}));
    EXPECT_EQ(colorAt(65, 135), (std::vector<int>{0, 0, 255}));
    // The meter is blue here too, but the shape is clear, so the canvas stays black.
    EXPECT_EQ(colorAt(135, 135), (std::vector<int>{0, 0, 0}));

    // Starting at 0.75, the region holds only the blue half of the meter, so blue reaches the top
    // of the sprite.
    drawFillMeter(sprite, meter, {{0, 0.75f}, {1, 1}});   // the duck is full
    EXPECT_EQ(colorAt(65, 75), (std::vector<int>{0, 0, 255}));

    SpriteBatch batch;   // drawing with a batch still works
    batch.start();
    batch.drawQuad(shape, {.centre = {300, 100}, .size = {80, 80}});
    batch.flush();
    // The quad covers 260 to 340, and 270 is in its white half.
    EXPECT_EQ(colorAt(270, 100), (std::vector<int>{255, 255, 255}));
    EXPECT_EQ(GraphicsGL::checkError(), GLenum(GL_NO_ERROR));
}

TEST(FillRing, RunsOutwardAndCloses) {
    TestCanvas canvas;
    useScreenProjection();
    SpriteBatch batch;
    const auto reds = [&](float progress) {
        canvas.clear();
        batch.start();
        drawFillRing(batch,
                     {.centre = {200, 200}, .color = {255, 0, 0}, .progress = progress, .thickness = 20});
        batch.flush();
        const Host::Picture picture = canvas.picture();
        std::string row;
        // Ten samples at 5, 15, up to 95 to the right of the centre. At half progress, the fifth
        // and sixth are red, at 45 and 55, which fits a band 20 thick around 50.
        for (int x = 205; x < 305; x += 10)
            row += picture.at(x, 202)[0] ? '#' : '.';
        return row;
    };
    // Nothing is drawn at the start or at the end, so the ring must have closed by then.
    EXPECT_EQ(reds(0), "..........");
    EXPECT_EQ(reds(0.5f), "....##....");
    EXPECT_EQ(reds(1), "..........");
}

}
}
