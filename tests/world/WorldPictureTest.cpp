// Tests the picture of a level.

#include "engine/render/GraphicsGL.h"
#include "engine/render/Image.h"
#include "engine/render/Projection.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "game/objects/ObjectDefinition.h"
#include "game/objects/ObjectKinds.h"
#include "game/objects/StarSeed.h"
#include "game/world/LevelFriend.h"
#include "game/world/painting/WorldPainter.h"
#include "tests/world/PaintedLevel.h"

namespace Fluvo {
namespace {

// The folder on disk, for listing files. Paths such as "/Fluvo/Objects" go through the file
// manager instead, which finds them because PaintedLevel adds this folder as a root.
const std::string kBundle = SOURCE_FOLDER "/build/bundle/Content";

TEST(WorldPicture, RoomsAreOpaqueAndFramesTransparentInside) {
    // Its soil doesn't matter here: making a level opens the window and lets readImage() find the
    // game's files.
    PaintedLevel level(8, 8);
    for (const std::string who : {"gubbo", "grumbo", "ferra"})
        for (const bool isFrame : {true, false}) {
            const Tessaro::Image picture = Tessaro::readImage("/Fluvo/Textures/" + who + "_portal_" +
                                                              (isFrame ? "frame" : "interior") + ".webp");
            ASSERT_TRUE(picture);
            // Counts pixels with the wrong alpha: a frame needs 0 and a room 255. The rim of kRim
            // pixels on each side isn't checked, so it may be blended.
            int others = 0;
            for (int y = LevelFriend::kRim; y < picture.height - LevelFriend::kRim; ++y)
                for (int x = LevelFriend::kRim; x < picture.width - LevelFriend::kRim; ++x)
                    others += picture.at(x, y)[3] != (isFrame ? 0 : 255);
            EXPECT_EQ(others, 0) << who;
        }
}

// The first level without its sky, 80 by 120 cells of 9 pixels, with a channel dug beside the friend's room.
TEST(WorldPicture, DrawsAllLayersInOrder) {
    PaintedLevel level(80, 120);
    Tessaro::TextureManager::getManager()->loadTextureSettings("/Fluvo/Data/textureSettings.xml");
    level.start.soil = "/Fluvo/Levels/01_new_beginnings.png";
    TestCanvas canvas(720, 1080);
    Tessaro::GraphicsGL::reset();
    Tessaro::Chance::show().seed(7);   // how the ducks sway
    World world(level.start);
    // Digs at x = -30. The camera below shows 64 units on 720 pixels, 11.25 pixels per unit, with
    // x = -32 at the left edge, so the channel is at (32 - 30) * 11.25 = 22.5. That is where the
    // case "channel" looks.
    stroke(world, {-30, -10}, {-30, -40}, 0.3f);
    play(world, 3);
    world.setCamera({0, 0}, {64, 96});
    Tessaro::SpriteBatch batch;

    const struct {
        const char* name;
        int x, y;
        // Written as 0xRRGGBB. Where `ground` is 0, neither soil nor fluid covers the cleared
        // canvas, so these cases also show that a layer that wasn't asked for stays away.
        int all, ground;   // colours, with everything and with soil and fluids alone
    } cases[] = {
        {"dirt", 360, 27, 0xb9834b, 0xb9834b},
        {"rock", 695, 590, 0x8a7079, 0x8a7079},
        {"channel", 22, 850, 0x4a3547, 0x000000},
        {"water", 135, 98, 0x87e0d8, 0x87e0d8},
        {"tap", 120, 66, 0xdc9f48, 0x7fdad5},
        {"wall of the room", 300, 760, 0x5c4458, 0x000000},
        {"its frame", 71, 886, 0x3b2219, 0x744737},
        {"the friend's nose", 415, 940, 0xee937f, 0x000000},
        {"a duck's bill", 613, 281, 0xc2946a, 0x000000},
    };
    for (const bool everything : {true, false}) {
        canvas.clear();
        world.draw(batch,
                   everything ? WorldPainter::kAllLayers : WorldPainter::kSoil | WorldPainter::kFluids);
        canvas.save(everything ? "world.png" : "world-ground.png");
        const Host::Picture picture = canvas.picture();
        for (const auto& c : cases) {
            const std::uint8_t* pixel = picture.at(c.x, c.y);
            // The shift picks red, green and blue in turn: for 0xb9834b they are 0xb9, 0x83 and
            // 0x4b. The wide tolerance leaves room for small changes in shading and movement.
            for (int i = 0; i < 3; ++i)
                EXPECT_NEAR(pixel[i], (everything ? c.all : c.ground) >> (16 - 8 * i) & 255, 40)
                    << c.name << (everything ? "" : " is left out");
        }
    }
    EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));
}

TEST(WorldPicture, HidesWindBehindTheFriendsRoom) {
    TestCanvas canvas(320, 240);
    Tessaro::SpriteBatch batch;
    // Draws the same level with the magnet on or off and returns the pixels. Both random sources
    // start alike in each call, one here and one in load(), so a difference can come only from the
    // magnet or the chosen layers.
    const auto draw = [&](const char* isOn, int layers) {
        PaintedLevel level(80, 60);
        level.paint(10, 10, 60, 40, 'x');
        level.put("magnet", 40, 30,
                  std::string("Type=fan Filename=/Fluvo/Objects/vacuum_drain_invisible.hs IsPowerup=1 "
                              "VacuumMaxD=20 VacuumMinAngle=0 VacuumMaxAngle=360 VacuumOn=") +
                      isOn);
        Tessaro::Chance::show().seed(7);   // how the friend moves
        const auto world = level.load();
        play(*world, 1);
        world->setCamera({0, 0}, {64, 48});
        canvas.clear();
        world->draw(batch, layers);
        canvas.save(std::string("magnet-") + isOn + ".png");
        return canvas.picture().pixels;
    };
    // Without the room, the wind has to be visible. Otherwise the comparison below would pass even
    // if no wind was ever drawn.
    const int hollow = WorldPainter::kBackground | WorldPainter::kObjects;
    EXPECT_TRUE(draw("1", hollow) != draw("0", hollow));
    const int room = hollow | WorldPainter::kFriendsRoom;
    EXPECT_TRUE(draw("1", room) == draw("0", room));
}

// Pits in rock, each filled with something else. The first one is empty.
TEST(WorldPicture, ShowsMossEmbersAndAllFluids) {
    constexpr std::string_view kPits = ".acswpom";
    // A pit takes columns 2 to 7 of its ten, which leaves four columns of rock between neighbours.
    constexpr int kColumns = 10;   // for each pit, with so much rock that the fluids don't mix
    const int columns = kColumns * int(kPits.size());
    PaintedLevel level(columns, 20);
    level.paint(0, 0, columns, 20, 'r');
    for (int i = 0; i < int(kPits.size()); ++i)
        level.paint(i * kColumns + 2, 6, 6, 8, kPits[std::size_t(i)]);
    const auto world = level.load();
    play(*world, 1);
    // A cell is 0.8 units wide and 10 pixels on this canvas, so the pixels below can be worked out
    // from columns and rows.
    world->setCamera({0, 0}, {0.8f * float(columns), 16});
    TestCanvas canvas(10 * columns, 200);
    Tessaro::SpriteBatch batch;
    canvas.clear();
    world->draw(batch);
    canvas.save("pits.png");
    const Host::Picture picture = canvas.picture();
    // Averages one colour channel over 20 by 20 pixels, which are 2 by 2 cells in the middle of
    // the pit. For pit 3 these are x = 340 to 359, within its columns 32 to 37. The average evens
    // out gaps between single drops.
    const auto mean = [&](int pit, int channel) {
        int sum = 0;
        for (int y = 90; y < 110; ++y)
            for (int x = 0; x < 20; ++x)
                sum += picture.at((pit * kColumns + 4) * 10 + x, y)[channel];
        return sum / 400;
    };
    for (int i = 1; i < int(kPits.size()); ++i) {
        int difference = 0;
        // The channel that differs most from the empty pit decides, so a fluid may match the
        // background in the other two.
        for (int channel = 0; channel < 3; ++channel)
            difference = std::max(difference, std::abs(mean(i, channel) - mean(0, channel)));
        EXPECT_GT(difference, 25) << kPits[std::size_t(i)];
    }
}

// Ducks are left out, because they appear later.
TEST(WorldPicture, ShowsEachThingThatHasPictures) {
    PaintedLevel level(8, 8);   // finds the files of the game
    TestCanvas canvas(32, 32);
    Tessaro::SpriteBatch batch;
    int count = 0;
    for (const auto& file : std::filesystem::directory_iterator(kBundle + "/Fluvo/Objects")) {
        if (file.path().extension() != ".hs")
            continue;
        const std::string path = "/Fluvo/Objects/" + file.path().filename().string();
        const ObjectDefinition definition = readObjectDefinition(path);
        const std::string kind = definition.defaults.getString("Type");
        // Things without looks have nothing to show.
        if (definition.looks.empty() || kind == "star")
            continue;
        // The thing is made from the defaults of its own file and drawn without a World.
        const auto thing = makeObject(kind, path, definition.defaults, {}, {1, 1}, 0);
        thing->loadFromFile(path, {});
        thing->update(1 / 60.0f);
        canvas.clear();
        Tessaro::useWorldProjection({}, {8, 8});
        batch.start();
        // A thing may draw itself in either of the two methods and in any layer, so both are
        // called for each layer before the picture is judged.
        for (int layer = 0; layer < ObjectSprites::kLayers; ++layer) {
            thing->draw(batch, layer);
            thing->drawLayer(batch, layer);
        }
        batch.flush();
        const Host::Picture picture = canvas.picture();
        int seen = 0;
        // One pixel with some red is enough. The canvas was cleared for this thing, so nothing is
        // left from the one before.
        for (int i = 0; i < 32 * 32; ++i)
            seen += picture.at(i % 32, i / 32)[0] > 0;
        EXPECT_GT(seen, 0) << path;
        ++count;
    }
    // Without this, the test would also pass if the folder held no suitable files.
    EXPECT_GT(count, 50);
}

// Three knobs side by side.
TEST(WorldPicture, ShowsAllLayersBehindTheFluids) {
    PaintedLevel level(40, 20);
    level.paint(5, 5, 30, 10, '.');
    std::string sprites;
    // The knobs name no layer, 'Mid' and 'front', but isBackground is true for each, so all three
    // have to appear in the hollow.
    for (const std::string look : {"pos='-6 0'", "pos='0 0' drawLayer='Mid'", "pos='6 0' drawLayer='front'"})
        sprites += "<Sprite filename='/Fluvo/Sprites/knob.sprite' gridSize='5 -5' isBackground='true' " +
                   look + "/>";
    Tessaro::gameFile("knobs.hs",
                      "<InteractiveObject><Sprites>" + sprites + "</Sprites></InteractiveObject>");
    level.put("knobs", 20, 10, "Filename=/scene/knobs.hs");
    const auto world = level.load();
    play(*world, 0.1f);
    world->setCamera({0, 0}, {32, 16});
    TestCanvas canvas(320, 160);
    Tessaro::SpriteBatch batch;
    canvas.clear();
    world->draw(batch);
    canvas.save("knobs.png");
    const Host::Picture picture = canvas.picture();
    // A spot in column 7 of the same hollow, to the left of the knobs, for comparison.
    const int hollow = picture.at(60, 80)[0];
    // A cell is 8 pixels wide. The middle knob is in the centre of column 20, at 20.5 * 8 = 164,
    // and the others are 6 cells or 48 pixels away, at 116 and 212.
    for (const int x : {116, 164, 212})
        EXPECT_GT(picture.at(x, 80)[0], hollow + 30) << x;
}

// Cold water is much darker, also for players who can't see all colours.
TEST(WorldPicture, HotAndColdWaterLookDifferent) {
    PaintedLevel level(40, 40);
    level.paint(5, 15, 10, 10, '.');
    level.paint(25, 15, 10, 10, '.');
    const auto world = level.load();
    // Puts 60 drops into each hollow, in rows of eight. The temperature also sets the place: -4
    // gives the centre x = -8, in the left hollow, and 4 gives x = 8, in the right one.
    for (int i = 0; i < 60; ++i)
        for (const float temperature : {-4.0f, 4.0f})
            world->fluid().addParticle(
                kWater, {2 * temperature + 0.7f * float(i % 8 - 4), 0.9f * float(i / 8 - 4)}, temperature);
    play(*world, 2);
    world->setCamera({0, 0}, {32, 32});
    TestCanvas canvas(320, 320);
    Tessaro::SpriteBatch batch;
    canvas.clear();
    world->draw(batch, WorldPainter::kSoil | WorldPainter::kFluids);
    canvas.save("hot-and-cold.png");
    const Host::Picture picture = canvas.picture();
    // The mean green value of 20 by 20 pixels. At 10 pixels per unit the hollows' centres are at x
    // = 80 and 240, so the squares start at 70 and 230.
    const auto brightness = [&](int left) {
        int sum = 0;
        for (int y = 165; y < 185; ++y)
            for (int x = left; x < left + 20; ++x)
                sum += picture.at(x, y)[1];
        return sum / 400;
    };
    EXPECT_GT(brightness(230), brightness(70) + 30);
}

// If a duck changed the batch's mode, the pictures of the ducks after it would be drawn in the wrong order.
TEST(WorldPicture, ADrinkingDuckKeepsTheDrawingOrder) {
    PaintedLevel level(40, 40);
    level.put("duck", 20, 20, "Type=star Filename=/Fluvo/Objects/star.hs");
    const auto world = level.load();
    play(*world, 1);
    // The duck is the only thing that was put into this level, so it is the first in the list.
    auto* duck = dynamic_cast<StarSeed*>(world->objects().all().front().get());
    ASSERT_TRUE(duck);
    // Makes the duck drink, the state in which its drawing is to be tested.
    duck->feedParticle();
    TestCanvas canvas(100, 100);
    Tessaro::SpriteBatch batch;
    batch.start(Tessaro::BatchMode::LayersInOrder);
    duck->drawLayer(batch, 2);
    // Asked before flush(), so it is the mode that a duck drawn next would find.
    EXPECT_EQ(batch.getMode(), Tessaro::BatchMode::LayersInOrder);
    batch.flush();
}

}
}
