// Tests the colours of soil and fluids in real OpenGL.

#include "engine/files/FileManager.h"
#include "engine/files/Tweakables.h"
#include "engine/render/GraphicsGL.h"
#include "engine/render/TextureManager.h"
#include "game/ground/Ground.h"
#include "game/world/painting/FluidBubblePainter.h"
#include "tests/TestCanvas.h"
#include "tests/ground/PaintedSoil.h"
#include "tests/world/DrawGround.h"

namespace Fluvo {
namespace {

// A chamber for each kind of fluid, and a rock: 40 x 40 cells of 18 pixels. Steam fills the upper part of its
// chamber, the others the lower part.
std::vector<std::string_view> chambers() {
    // The views point at string literals, so they stay valid after the return. Each row must have
    // 40 letters to fit the playfield.
    std::vector<std::string_view> rows(40, "dddddddddddddddddddddddddddddddddddddddd");
    for (int row = 4; row < 12; ++row)
        rows[std::size_t(row)] =
            row < 6 ? "dddd............dddddddd............dddd" : "ddddwwwwwwwwwwwwddddddddppppppppppppdddd";
    // The last two literals stand side by side and so form one row of 24 + 16 = 40 letters.
    for (int row = 16; row < 24; ++row)
        rows[std::size_t(row)] = row < 18 ? "dddd............dddddddd............dddd"
                                          : "ddddoooooooooooodddddddd"
                                            "mmmmmmmmmmmmdddd";
    for (int row = 28; row < 36; ++row)
        rows[std::size_t(row)] = row > 33 ? "dddd............ddddddddrrrrrrrrrrrrdddd"
                                          : "ddddssssssssssssddddddddrrrrrrrrrrrrdddd";
    return rows;
}

TEST(GroundPicture, EverySoilAndFluidHasItsColour) {
    Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/build/bundle/Content", 80);
    TestCanvas canvas(720, 720);
    Tessaro::GraphicsGL::reset();
    Tessaro::TextureManager& textures = *Tessaro::TextureManager::getManager();
    textures.loadTextureSettings("/Fluvo/Data/textureSettings.xml");
    ASSERT_TRUE(Tessaro::Tweakables::loadFromFile("/Fluvo/Data/tweakables.csv"));

    // 40 cells of 0.8 are 32 units, the size of the camera below; on 720 pixels that makes 18
    // pixels a cell.
    Ground ground(paintSoil(chambers()), Playfield(40, 40, 0.8f));
    SoilPainter soil(64.8f);
    soil.setPattern(kDirt, textures.getTexture("/Fluvo/Textures/PFD2_Pattern_Gubbo_Dirt.webp"));
    soil.setPattern(kRock, textures.getTexture("/Fluvo/Textures/PFD2_Pattern_Gubbo_Rock.webp"));
    FluidPainter fluid;
    FluidBubblePainter bubbles(ground.field.simulation);
    // One second passes, so that the fluids can settle before they are painted.
    for (int frame = 0; frame < 60; ++frame) {
        ground.beginFrame();
        ground.step(1 / 60.0f);
        ground.refresh();
        bubbles.update(ground.fluid, 1 / 60.0f);
    }

    const Tessaro::Camera camera({0, 0}, {32, 32});
    soil.update(ground.soil);
    drawGround(soil, fluid, ground.fluid, camera, canvas.frame());
    canvas.save("ground.png");
    EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));

    // Each point is a place in the picture, counted from the top left: water at 189, 189 is cell
    // 10 in row 10, and hollow at 189, 81 is row 4, the empty part above the water.
    const struct {
        const char* name;
        int x, y;
        int r, g, b;
    } cases[] = {
        {"hollow", 189, 81, 0x4a, 0x35, 0x47},  {"water", 189, 189, 0x8f, 0xe6, 0xdc},
        {"poison", 549, 189, 0xb5, 0x60, 0x7f}, {"ooze", 189, 405, 0xc3, 0xc0, 0x4a},
        {"mud", 549, 405, 0x6a, 0x3d, 0x2e},    {"dirt", 369, 27, 0xa9, 0x70, 0x42},
        {"rock", 549, 585, 0x4c, 0x36, 0x48},   {"steam", 189, 531, 0xac, 0x9a, 0x91},
        {"edge", 280, 144, 0x3b, 0x22, 0x19},
    };
    const Host::Picture picture = canvas.picture();
    for (const auto& c : cases) {
        const std::uint8_t* pixel = picture.at(c.x, c.y);
        // Each channel may be off by 30 of 255, so the values needn't follow small changes in a
        // pattern or a driver.
        EXPECT_NEAR(pixel[0], c.r, 30) << c.name;
        EXPECT_NEAR(pixel[1], c.g, 30) << c.name;
        EXPECT_NEAR(pixel[2], c.b, 30) << c.name;
    }
    int soft = 0;   // pixels that blend the edge's dark line with the dirt
    // The wall of the water chamber is at 16 x 18 = 288. Red is 0x3b in the dark line and 0xa9 in
    // the dirt, so a value between 0x50 and 0x80 is a mixture of both; a hard edge would give
    // none.
    for (int x = 280; x < 300; ++x)
        soft += picture.at(x, 144)[0] > 0x50 && picture.at(x, 144)[0] < 0x80;
    EXPECT_GT(soft, 0);
}

}
}
