// Tests the upper edge of the ground.

#include "game/play/Sky.h"
#include "engine/render/SpriteBatch.h"
#include "game/play/LevelCamera.h"
#include "tests/world/PaintedLevel.h"

namespace Fluvo {
namespace {

// Draws the same view before and after steam gathers above the ground, once over the shaft and
// once beside it. The steam must show in the open shaft, while the moss beside it keeps its
// colour.
TEST(Sky, AShaftIsOpenAndSteamStaysBehindTheEdge) {
    PaintedLevel level(80, 120);
    level.paint(20, 0, 10, 30, '.');
    const auto world = level.load();
    Sky sky;
    sky.load(false);
    sky.levelBuilt({{"ShowTopEdge", 1}});
    LevelCamera camera;
    camera.load({});
    camera.fit(world->getBounds());
    camera.scrollTo(1);
    world->setGroundEdge(sky.getEdge(camera));

    TestCanvas canvas;
    // The sky goes into the batch before the world, and the batch must be flushed before the
    // picture is read.
    const auto draw = [&] {
        canvas.clear();
        camera.camera().applyProjection();
        world->setCamera(camera.getView().centre(), camera.getView().size());
        Tessaro::SpriteBatch batch;
        batch.start();
        sky.draw(batch, camera, world->ground().soil);
        world->draw(batch);
        batch.flush();
        return canvas.picture();
    };
    const Host::Picture before = draw();
    const AABB& soil = world->getBounds();
    // Adds five rows of eight particles, starting 1 above the soil. Column 24 is inside the shaft,
    // which covers columns 20 to 29, and column 44 is beside it.
    const auto addSteam = [&](float column) {
        for (int i = 0; i < 40; ++i)
            world->fluid().addParticle(kSteam, {soil.min.x + 0.8f * column + 0.2f * float(i % 8),
                                                soil.max.y + 1 + 0.5f * float(i / 8)});
    };
    addSteam(24);
    addSteam(44);
    world->fluid().frameUpdate();
    const Host::Picture after = draw();
    canvas.save("open-shaft.png");

    // A row of pixels in the middle of the moss at the upper edge, checked above the shaft and beside it.
    constexpr int kMoss = 178;
    const auto colour = [&](const Host::Picture& picture, int x) {
        const std::uint8_t* pixel = picture.at(x, kMoss);
        // Packs red, green and blue into one number like 0x4a3547, without alpha.
        return pixel[0] << 16 | pixel[1] << 8 | pixel[2];
    };
    EXPECT_EQ(colour(before, 225), 0x4a3547);
    EXPECT_NE(colour(after, 225), colour(before, 225));
    EXPECT_EQ(colour(before, 405), 0x92a352);
    EXPECT_EQ(colour(after, 405), colour(before, 405));
}

}
}
