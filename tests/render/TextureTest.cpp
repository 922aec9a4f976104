/*
 * Puts small pictures, atlases and settings into a test folder, fetches them by name through the
 * shared TextureManager, and checks sizes, texture names and pixels on a canvas. The manager and
 * the file roots are singletons, so the fixture adds its folder and empties the manager before
 * each test. A few tests go straight to decodeImage and toTexturePixels, which turn the bytes of a
 * file into pixels and those into what the graphics card gets.
 */
#include "engine/core/Logger.h"
#include "engine/files/FileHelper.h"
#include "engine/files/FileManager.h"
#include "engine/render/GraphicsGL.h"
#include "engine/render/ProgrammaticTexture2D.h"
#include "engine/render/Projection.h"
#include "engine/render/RenderTexture2D.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "engine/render/TexturePixels.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"
#include "tests/TestFolder.h"

namespace Tessaro {
namespace {

class Textures : public testing::Test {
protected:
    Textures() {
        FileManager::getInstancePtr()->addFileSystemRoot(folder.path, 0);
        // Names like moss.png come back with other content in several tests, and a picture kept
        // from before would hide the new file.
        manager.clearAll();
    }

    std::string write(const std::string& name, const std::string& bytes) {
        folder.write(name, bytes);
        return "/" + name;
    }
    std::string writePng(const std::string& name, int width, int height, std::vector<std::uint8_t> pixel) {
        Host::Picture picture{width, height, {}};
        for (int i = 0; i < width * height; ++i)
            picture.pixels.insert(picture.pixels.end(), pixel.begin(), pixel.end());
        EXPECT_TRUE(picture.savePng(folder.path + "/" + name));
        return "/" + name;
    }

    const Hush hush;
    TestFolder folder;
    TestCanvas canvas;
    TextureManager& manager = *TextureManager::getManager();
};

TEST_F(Textures, FileIsLoadedOnceAndPaddedToPowersOfTwo) {
    const auto texture = manager.getTexture(writePng("moss.png", 100, 60, {200, 100, 50, 128}));
    EXPECT_EQ(texture->getSize(), Vector2(100, 60));
    EXPECT_EQ(texture->getStorageSize(), Vector2(128, 64));
    // 100 / 128 and 60 / 64: the picture takes up only this much of its storage.
    EXPECT_EQ(texture->getUVMax(), Vector2(0.78125f, 0.9375f));
    EXPECT_FALSE(texture->isErrorTexture());
    EXPECT_EQ(manager.getTexture("/moss.png"), texture);
    EXPECT_EQ(GraphicsGL::checkError(), GLenum(GL_NO_ERROR));
}

TEST_F(Textures, ALargeOneUsesNoMoreMemoryThanItNeeds) {
    const auto page = manager.getTexture(writePng("page.png", 600, 1100, {200, 100, 50, 255}));
    // Padding would need 1024 by 2048, more than three times as many pixels.
    EXPECT_EQ(page->getStorageSize(), Vector2(600, 1100));
    EXPECT_EQ(page->getUVMax(), Vector2(1, 1));
    SpriteBatch batch;
    useScreenProjection();
    batch.start();
    batch.drawQuad(page, {.centre = {100, 100}, .size = {200, 200}});
    batch.flush();
    EXPECT_EQ(canvas.at(1, 1)[0], 200);
    EXPECT_EQ(canvas.at(198, 198)[0], 200);
    EXPECT_EQ(GraphicsGL::checkError(), GLenum(GL_NO_ERROR));
}

// The first bytes of a file contain the size. Errors in the rest are only found when the picture is drawn.
TEST_F(Textures, DrawingAPictureWaitsForIt) {
    std::string cut = *FileHelper::readFile(folder.path + writePng("moss.png", 100, 60, {200, 100, 50, 255}));
    // A PNG has its size in the first 33 bytes, so 60 keep that but cut off picture data.
    cut.resize(60);
    for (const std::string& name : {std::string("/moss.png"), write("cut.png", cut)}) {
        const auto texture = manager.getTexture(name);
        EXPECT_EQ(texture->getSize(), Vector2(100, 60));
        // Asking for the name comes before asking for the error: it needs the decoded picture, and
        // until then the cut file looks as good as the whole one.
        EXPECT_TRUE(glIsTexture(texture->getName()));
        EXPECT_EQ(texture->isErrorTexture(), name == "/cut.png");
    }
}

TEST_F(Textures, MissingAndBrokenPicturesShowTheErrorTexture) {
    const std::string hugeTable = "\xff\xd8\xff\xc4" + std::string("\0\x13\0", 3) + std::string(16, '\x7f');
    const std::string png = "\x89PNG\r\n\x1a\n";
    const std::string raw = std::string("TESX\x01\x00\x10\x00\x10\x00", 10) + std::string(100, 'x');
    for (const std::string& name :
         {std::string("/nothing.png"), write("cut.png", png), write("cut.webp", "RIFF1234WEBPVP8L"),
          write("cut.tsrtex", raw), write("no.pvr", "PVR!"), write("empty.jpg", ""),
          write("table.jpg", hugeTable)}) {
        const auto texture = manager.getTexture(name);
        EXPECT_TRUE(texture->isErrorTexture()) << name;
        EXPECT_EQ(texture->getName(), manager.getErrorTexture()->getName());
    }
    // The name is already known as broken when a good file takes its place, so reloading has to
    // clear that.
    manager.getTexture("/cut.png");
    writePng("cut.png", 4, 4, {1, 2, 3, 255});
    manager.reloadTexture("/cut.png");
    EXPECT_FALSE(manager.getTexture("/cut.png")->isErrorTexture());
}

TEST_F(Textures, EmptyChunksOfAPngAreSkipped) {
    writePng("moss.png", 2, 1, {1, 2, 3, 255});
    std::string png = *FileHelper::readFile(folder.path + "/moss.png");
    // A chunk starts with four bytes of length before its type, hence the 4. The inserted one is
    // 12 bytes long: length 0, type and checksum, with no data between them.
    png.insert(png.find("IDAT") - 4, std::string("\0\0\0\0IDAT\x35\xaf\x06\x1e", 12));
    EXPECT_EQ(decodeImage("moss.png", png).pixels, (std::vector<std::uint8_t>{1, 2, 3, 255, 1, 2, 3, 255}));
}

TEST_F(Textures, BmpAndTgaAreReadLikeOtherPictures) {
    const std::string pixels = "\x03\x02\x01\x06\x05\x04";   // blue comes first
    const std::string tga = std::string("\0\0\2\0\0\0\0\0\0\0\0\0\2\0\1\0\x18\0", 18) + pixels;
    // A row of a BMP is padded to a multiple of four bytes: two pixels take 6, so two zeros
    // follow.
    const std::string bmp =
        std::string("BM\x3e\0\0\0\0\0\0\0\x36\0\0\0\x28\0\0\0\2\0\0\0\1\0\0\0\1\0\x18", 29) +
        std::string(25, 0) + pixels + std::string(2, 0);
    // The name has no extension, so the bytes alone have to tell what kind of picture this is.
    for (const std::string& file : {tga, bmp})
        EXPECT_EQ(decodeImage("moss", file).pixels, (std::vector<std::uint8_t>{1, 2, 3, 255, 4, 5, 6, 255}));
}

TEST_F(Textures, PixelsAreConvertedForTheGraphicsCard) {
    const auto packed = [](std::vector<std::uint8_t> pixel, TextureSettings settings) {
        return toTexturePixels({1, 1, std::move(pixel), {}}, settings).bytes;
    };
    using Bytes = std::vector<std::uint8_t>;
    // Multiplied by alpha: 200 * 128 / 255 is 100, rounded.
    EXPECT_EQ(packed({200, 100, 50, 128}, {}), (Bytes{100, 50, 25, 128}));
    EXPECT_EQ(packed({200, 100, 50, 128}, {.premultiplyAlpha = false}), (Bytes{200, 100, 50, 128}));
    // Red becomes 31, green 128 / 4 = 32 and blue 8 / 8 = 1, together 0xfc01, stored with the low
    // byte first.
    EXPECT_EQ(packed({255, 128, 8, 255}, {.format = PixelFormat::RGB565}), (Bytes{0x01, 0xfc}));
    // One bit is left for alpha; 128 still gives 0, and 129 is the first value that gives 1.
    EXPECT_EQ(packed({255, 0, 0, 128}, {.format = PixelFormat::RGBA5551, .premultiplyAlpha = false}),
              (Bytes{0x00, 0xf8}));
    EXPECT_EQ(packed({255, 0, 0, 129}, {.format = PixelFormat::RGBA5551, .premultiplyAlpha = false}),
              (Bytes{0x01, 0xf8}));
    EXPECT_EQ(packed({10, 0, 0, 128}, {.alphaClip = 1, .clipTolerance = 10}), (Bytes{0, 0, 0, 0}));
    EXPECT_EQ(packed({10, 10, 10, 255}, {.greyscale = true, .brightness = 2}), (Bytes{20, 20, 20, 255}));

    // The pixels of a raw file aren't changed, whatever their format is.
    const std::string pixels = "\x34\x12\xff\xff\x01\x80\xef\xbe";
    // The width goes with the format so that the same eight bytes fill the picture: 2 pixels of
    // four bytes for format 0, else 4 pixels of two.
    for (char format = 0; format < 4; ++format) {
        const std::string header = {'T', 'E', 'S', 'X', 1, format, format ? '\4' : '\2', 0, 1, 0,
                                    0,   0,   0,   0,   0, 0};
        const Image image = decodeImage("a.tsrtex", header + pixels);
        ASSERT_TRUE(image);
        // Alpha is multiplied in by default, as the first case above shows, but not for a raw
        // file.
        EXPECT_EQ(toTexturePixels(image, {.format = *image.readyFor}).bytes,
                  Bytes(pixels.begin(), pixels.end()));
    }
}

TEST_F(Textures, AtlasPageIsReadWhenOneOfItsPicturesIsAskedFor) {
    writePng("page.png", 128, 64, {255, 0, 0, 255});
    write("ui.imagelist", "<ImageList><Page imgSize='128 64' file='/page.png' textureBasePath='ui/' "
                          "drawScale='0.5'><Image name='button' rect='10 20 30 40'/></Page>"
                          "<Page imgSize='8 8' file='/none.png'><Image name='lost' rect='0 0 8 8'/></Page>"
                          "</ImageList>");
    ASSERT_EQ(manager.loadAtlas("/ui.imagelist"), kLoaded);
    const auto button = manager.getTexture("ui/button");
    // The rectangle is x, y, width and height within the page: 10 / 128 and 20 / 64, then 40 / 128
    // and 60 / 64. The size is 30 by 40, halved by drawScale.
    EXPECT_EQ(button->getUVMin(), Vector2(0.078125f, 0.3125f));
    EXPECT_EQ(button->getUVMax(), Vector2(0.3125f, 0.9375f));
    EXPECT_EQ(button->getSize(), Vector2(15, 20));
    EXPECT_EQ(button->getName(), manager.getTexture("/page.png")->getName());
    // The missing file of the second page didn't make loadAtlas fail; it shows only now.
    EXPECT_TRUE(manager.getTexture("lost")->isErrorTexture());

    manager.memoryWarning(1);   // the button is still in use, and so is its page
    EXPECT_FALSE(button->isErrorTexture());
    EXPECT_TRUE(glIsTexture(button->getName()));

    EXPECT_EQ(manager.reloadAtlas("/ui-HD.imagelist"), kLoaded) << "the name that a download uses";
    EXPECT_TRUE(manager.unloadAtlas("/ui.imagelist"));
    EXPECT_FALSE(manager.unloadAtlas("/ui.imagelist"));
    EXPECT_TRUE(manager.getTexture("ui/button")->isErrorTexture());
    EXPECT_EQ(manager.loadAtlas("/none.imagelist"), kMissing);
    EXPECT_EQ(manager.loadAtlas(write("wrong.imagelist", "<Font/>")), kWrongKind);
}

TEST_F(Textures, SettingsApplyToANameWithoutItsExtension) {
    writePng("tile.png", 4, 4, {255, 255, 255, 255});
    auto tile = manager.getTexture("/tile.png");
    // The tile is already loaded, so the settings must reach an existing texture as well. With
    // uncompressedExt the bare name /tile leads to tile.png below.
    ASSERT_EQ(manager.loadTextureSettings(write(
                  "settings.xml", "<TextureSettings><Texture name='/tile' wrapU='REPEAT' minFilter='odd' "
                                  "colorspace='rgb565' alwaysInMemory='YES' premultiplyAlpha='1' "
                                  "uncompressedExt='png'/></TextureSettings>")),
              kLoaded);
    const TextureSettings& settings = tile->getSettings();
    EXPECT_EQ(settings.wrapS, GL_REPEAT);
    EXPECT_EQ(settings.wrapT, GL_CLAMP_TO_EDGE);
    EXPECT_EQ(settings.minFilter, GL_LINEAR);
    EXPECT_EQ(settings.format, PixelFormat::RGB565);
    EXPECT_FALSE(settings.premultiplyAlpha);
    EXPECT_EQ(manager.getTexture("/tile"), tile);

    const GLuint name = tile->getName();
    std::weak_ptr<Texture> watched = tile;
    tile.reset();
    // Nobody holds the tile any more, but alwaysInMemory keeps it through a warning of level 0.
    // Level 1 removes it, together with its texture on the graphics card.
    manager.memoryWarning(0);
    EXPECT_FALSE(watched.expired());
    manager.memoryWarning(1);
    EXPECT_TRUE(watched.expired());
    EXPECT_FALSE(glIsTexture(name));
}

TEST_F(Textures, PicturesComeBackAfterALostContext) {
    const SharedPtr<Texture> pictures[] = {manager.getTexture(writePng("moss.png", 5, 5, {0, 255, 0, 255})),
                                           ProgrammaticTexture2D::create("blue", 8, 8, {0, 0, 255})};
    RenderStatusNotifier& notifier = *RenderStatusNotifier::getInstancePtr();
    // Asking for the name makes sure that there is one to lose.
    EXPECT_TRUE(glIsTexture(pictures[0]->getName()));
    // The three notifications follow the course of a loss: the old names become invalid, a new
    // context exists, and then drawing may go on.
    notifier.notifyReferencesStale();
    EXPECT_EQ(pictures[0]->getName(), Texture::kNoTexture);
    notifier.notifyContextCreated();
    notifier.notifyRenderingReady();

    useScreenProjection();
    SpriteBatch batch;
    batch.start();
    for (int i = 0; i < 2; ++i)
        batch.drawQuad(pictures[i], {.centre = {50.0f + 100 * i, 50}, .size = {80, 80}});
    batch.flush();
    EXPECT_EQ(canvas.at(50, 50)[1], 255);
    EXPECT_EQ(canvas.at(150, 50)[2], 255);
}

TEST_F(Textures, RenderTextureLeavesTheScreenAsItWas) {
    useScreenProjection();
    GLfloat before[2][16], after[2][16];
    glGetFloatv(GL_PROJECTION_MATRIX, before[0]);
    glGetFloatv(GL_MODELVIEW_MATRIX, before[1]);
    const auto target = RenderTexture2D::create(300, 200, PixelFormat::RGB565);
    EXPECT_EQ(target->getStorageSize(), Vector2(512, 256));
    EXPECT_EQ(target->getUVMax(), Vector2(0.5859375f, 0.78125f));

    SpriteBatch batch;
    target->bind();
    target->setViewportToTexture();
    useScreenProjection({300, 200});
    batch.start();
    batch.drawQuad({.centre = {150, 50}, .size = {300, 100}, .color = {255, 0, 0}});   // the upper half
    batch.flush();
    target->unbind();

    glGetFloatv(GL_PROJECTION_MATRIX, after[0]);
    glGetFloatv(GL_MODELVIEW_MATRIX, after[1]);
    // The two arrays lie behind one another, so 32 values cover both matrices. The batch below
    // relies on them, since it draws without setting the projection again.
    EXPECT_TRUE(std::equal(&before[0][0], &before[0][0] + 32, &after[0][0]));

    batch.start();
    // The texture holds its rows from the bottom up, so the negative height puts the red half on
    // top again.
    batch.drawQuad(target, {.centre = {150, 100}, .size = {300, -200}});
    batch.flush();
    EXPECT_GT(canvas.at(10, 10)[0], 240);
    EXPECT_LT(canvas.at(10, 190)[0], 10);
    EXPECT_EQ(canvas.at(400, 100)[0], 0);
    EXPECT_EQ(GraphicsGL::checkError(), GLenum(GL_NO_ERROR));
}

}
}
