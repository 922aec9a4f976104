// What ends up on the screen, and in how many calls.

#include "engine/render/SpriteBatch.h"
#include "engine/render/ProgrammaticTexture2D.h"
#include "engine/render/Projection.h"
#include "tests/TestCanvas.h"

namespace Tessaro {
namespace {

// Members are built in the order of their declaration, so the canvas exists before the textures
// are created and outlives them.
class Batch : public testing::Test {
protected:
    Batch() { useScreenProjection(); }

    std::vector<int> colorAt(int x, int y) {
        const std::uint8_t* pixel = canvas.at(x, y);
        return {pixel[0], pixel[1], pixel[2]};
    }

    TestCanvas canvas;
    SpriteBatch batch;
    const SharedPtr<Texture> red = ProgrammaticTexture2D::create("red", 8, 8, {255, 0, 0});
    const SharedPtr<Texture> green = ProgrammaticTexture2D::create("green", 8, 8, {0, 255, 0});
    const std::vector<int> kRed = {255, 0, 0}, kGreen = {0, 255, 0}, kBlue = {0, 0, 255}, kBlack = {0, 0, 0};
};

TEST_F(Batch, ModeDecidesOrderAndNumberOfCalls) {
    // Each case draws red, green and red again in one place. Where the batch may sort by texture,
    // both red quads share a call, which makes two calls and leaves green on top. Where the order
    // counts, every change of texture costs a call, which makes three and leaves red on top.
    const struct {
        BatchMode mode;
        int layer;
        int calls;
        std::vector<int> onTop;
    } cases[] = {
        {BatchMode::Layers, 0, 2, kGreen},          // both red ones first
        {BatchMode::Layers, kNextLayer, 3, kRed},   // each above the one before
        {BatchMode::LayersInOrder, 0, 3, kRed},
        {BatchMode::InOrder, 7, 3, kRed},
        {BatchMode::Textures, kNextLayer, 2, kGreen},
    };
    for (const auto& expected : cases) {
        batch.start(expected.mode);
        for (const auto& texture : {red, green, red})
            batch.drawQuad(texture, {.centre = {50, 50}, .size = {60, 60}, .layer = expected.layer});
        batch.flush();
        EXPECT_EQ(batch.getCallCount(), expected.calls);
        EXPECT_EQ(colorAt(50, 50), expected.onTop);
    }
}

TEST_F(Batch, HigherLayersAreOnTopWhateverCameFirst) {
    batch.start();
    batch.drawQuad(red, {.centre = {50, 50}, .size = {60, 60}, .layer = 10});
    batch.drawQuad(green, {.centre = {50, 50}, .size = {40, 40}});   // above it
    batch.drawQuad({.centre = {50, 50}, .size = {90, 90}, .color = {0, 0, 255}, .layer = -3});
    batch.flush();
    // The widths of 40, 60 and 90 cover x from 30 to 70, 20 to 80 and 5 to 95, so each point
    // further out loses one quad.
    EXPECT_EQ(colorAt(50, 50), kGreen);
    EXPECT_EQ(colorAt(25, 50), kRed);
    EXPECT_EQ(colorAt(10, 50), kBlue);
    EXPECT_EQ(colorAt(2, 50), kBlack);
}

TEST_F(Batch, DepthCountsBeforeTheLayer) {
    const auto square = [this](const SharedPtr<Texture>& texture, float side, int layer, float depth) {
        const SpriteBatch::Vertex corners[] = {{{0, 0}, {0, 0}, {}},
                                               {{side, 0}, {1, 0}, {}},
                                               {{0, side}, {0, 1}, {}},
                                               {{side, side}, {1, 1}, {}}};
        batch.drawStrip(texture, corners, 4, layer, ColorMode::Multiply, depth);
    };
    batch.start(BatchMode::Depths);
    // A quad without a depth is in front of everything.
    batch.drawQuad({.centre = {5, 5}, .size = {10, 10}, .color = {0, 0, 255}, .layer = 0});
    square(green, 30, 2, 1);
    square(red, 20, 1, 1.000001f);   // the same depth: the layer decides
    square(red, 40, 3, -1);
    batch.flush();
    EXPECT_EQ(colorAt(5, 5), kBlue);
    // Green beats the smaller red square by its layer, 2 against 1, and the larger one by its
    // depth, 1 against -1, although that one has layer 3.
    EXPECT_EQ(colorAt(15, 15), kGreen);
    EXPECT_EQ(colorAt(35, 35), kRed);
}

TEST_F(Batch, QuadShowsThePartAskedForTurnedAndMirrored) {
    Image image{2, 2, {255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 255}, {}};
    const auto four = ProgrammaticTexture2D::create("four", image);   // red, green; blue, white
    batch.start();
    batch.drawQuad(four, {.centre = {50, 50}, .size = {80, 80}});
    batch.drawQuad(four, {.centre = {150, 50}, .size = {-80, 80}});
    batch.drawQuad(four, {.centre = {250, 50}, .size = {80, 80}, .angle = 1.5707963f});
    // The part begins at u 0.75, the middle of the green pixel, and leads away from red, so no
    // other colour is mixed in.
    batch.drawQuad(four, {.centre = {350, 50}, .size = {80, 80}, .part = {{0.75f, 0}, {0.2f, 0.2f}}});
    batch.flush();
    // Each pixel of the image is 40 wide here with its middle 20 from the edge; points 5 from the
    // edge lie outside the zone in which neighbours are blended.
    EXPECT_EQ(colorAt(15, 15), kRed);
    EXPECT_EQ(colorAt(85, 15), kGreen);
    EXPECT_EQ(colorAt(15, 85), kBlue);
    EXPECT_EQ(colorAt(115, 15), kGreen);
    EXPECT_EQ(colorAt(285, 15), kRed);   // clockwise on the screen
    EXPECT_EQ(colorAt(385, 85), kGreen);
}

TEST_F(Batch, ClippedGroupKeepsToItsRectangle) {
    batch.start();
    {
        SpriteBatch::Clip clip(batch, {{20, 20}, {60, 60}});
        batch.drawQuad(red, {.centre = {50, 50}, .size = {100, 100}, .angle = 0.3f});
        batch.drawCircle({80, 50}, 15, {0, 0, 255});
        // A clip within another only narrows it: 0 to 30 within 20 to 80 leaves 20 to 30, which is
        // why (15, 15) stays black and (25, 25) turns green.
        SpriteBatch::Clip inner(batch, {{0, 0}, {30, 30}});
        batch.drawQuad(green, {.centre = {50, 50}, .size = {100, 100}});
        batch.drawQuad(green, {.centre = {500, 500}, .size = {100, 100}});
    }
    batch.drawQuad(green, {.centre = {150, 50}, .size = {20, 20}});
    batch.flush();
    EXPECT_EQ(colorAt(18, 50), kBlack);
    EXPECT_EQ(colorAt(40, 40), kRed);
    EXPECT_EQ(colorAt(78, 50), kBlue);
    EXPECT_EQ(colorAt(82, 50), kBlack);
    EXPECT_EQ(colorAt(25, 25), kGreen);
    EXPECT_EQ(colorAt(15, 15), kBlack);
    EXPECT_EQ(colorAt(500, 500), kBlack);
    EXPECT_EQ(colorAt(150, 50), kGreen);
}

TEST_F(Batch, PieTurnsFromItsStart) {
    batch.start();
    batch.drawPie({50, 50}, 40, -1.5708f, 1.5708f, {255, 0, 0});   // clockwise from the top
    batch.drawPie({150, 50}, 40, -1.5708f, -1.5708f, {255, 0, 0});
    batch.drawPie({250, 50}, 40, 0, 100, {255, 0, 0});
    batch.drawPie({350, 50}, 40, 0, 0, {255, 0, 0});
    batch.flush();
    // The columns are upper left, upper right, lower left and lower right. A negative sweep turns
    // the other way, one beyond a full turn fills the circle, and one of 0 draws nothing.
    const std::vector<std::vector<int>> expected = {{0, 1, 0, 0}, {1, 0, 0, 0}, {1, 1, 1, 1}, {0, 0, 0, 0}};
    for (int pie = 0; pie < 4; ++pie)
        for (int quarter = 0; quarter < 4; ++quarter)
            EXPECT_EQ(colorAt(pie * 100 + (quarter % 2 ? 65 : 35), quarter < 2 ? 35 : 65),
                      expected[pie][quarter] ? kRed : kBlack)
                << pie << " " << quarter;
}

TEST_F(Batch, APictureIsSharpOnItsPixelsAndSoftBetweenThem) {
    constexpr int kSide = 96;
    Image stripes{kSide, kSide, {}, {}};
    // The side is even, so the parity of i is that of the column and every row has the same
    // stripes.
    for (int i = 0; i < kSide * kSide; ++i)
        stripes.pixels.insert(stripes.pixels.end(), {std::uint8_t(i % 2 ? 250 : 50), 0, 0, 255});
    const auto picture = ProgrammaticTexture2D::create("stripes", stripes);
    batch.start();
    batch.drawQuad(picture, {.centre = {100, 100}, .size = {kSide, kSide}});
    batch.drawQuad(picture, {.centre = {300.5f, 100}, .size = {kSide, kSide}});
    batch.drawQuad(picture, {.centre = {100, 300}, .size = {kSide, kSide}, .color = {100, 100, 100, 100}});
    batch.flush();
    for (const int x : {70, 71, 120, 121}) {
        // The first picture begins at 100 - 48 = 52, an even column, so odd x show 250.
        const int red = x % 2 ? 250 : 50;
        EXPECT_EQ(canvas.at(x, 90)[0], red);
        // Half a pixel to the side, each screen pixel lies midway between two stripes: (50 + 250)
        // / 2 = 150.
        EXPECT_NEAR(canvas.at(x + 200, 90)[0], 150, 1);
        EXPECT_NEAR(canvas.at(x, 290)[0], red * 100 / 255, 1);
    }
}

TEST_F(Batch, AMultipliedShadeDarkensWhatIsBelow) {
    batch.start();
    batch.drawQuad(red, {.centre = {100, 100}, .size = {200, 200}});
    // Flushed before the blending changes, since quads that still wait would be drawn with the new
    // one.
    batch.flush();
    GraphicsGL::setBlendFunc(true, GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA);
    batch.start();
    batch.drawQuad({.centre = {100, 100}, .size = {200, 200}, .color = {100, 100, 100}});
    batch.flush();
    // The source is multiplied by what is below, 100 * 255 / 255 = 100, and its full alpha leaves
    // nothing of the old colour to add.
    EXPECT_EQ(colorAt(100, 100), (std::vector<int>{100, 0, 0}));
}

TEST_F(Batch, ColorIsAddedWithoutLosingTheShape) {
    Image image{2, 1, {100, 0, 0, 255, 0, 0, 0, 0}, {}};
    const auto half = ProgrammaticTexture2D::create("half", image);
    batch.start();
    batch.drawQuad(
        half, {.centre = {50, 50}, .size = {80, 80}, .color = {50, 200, 0}, .colorMode = ColorMode::Add});
    batch.drawQuad(half, {.centre = {150, 50}, .size = {80, 80}});
    batch.flush();
    // 100 + 50 and 0 + 200 on the opaque pixel, while the transparent one stays black: what is
    // added depends on the alpha of the picture. The mode belongs to the quad, for the next one is
    // unchanged.
    EXPECT_EQ(colorAt(20, 50), (std::vector<int>{150, 200, 0}));
    EXPECT_EQ(colorAt(85, 50), kBlack);
    EXPECT_EQ(colorAt(120, 50), (std::vector<int>{100, 0, 0}));
}

}
}
