/*
 * Opens a screen with three large pictures under a fade and counts the frames until it starts. The
 * screen asks for its textures in enter, the manager holds it back while they are prepared, and
 * static counters show how often it was updated and drawn by then.
 */
#include "engine/files/FileManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "host/Clock.h"
#include "host/Picture.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"
#include "tests/TestFolder.h"

#include <gtest/gtest.h>

using namespace Tessaro;

namespace {

const std::string kPictures[] = {"/soil.png", "/ducks.png", "/friend.png"};

class Gallery : public GameScreen {
public:
    // The counters are static because the manager owns the screen. They start again with each new
    // one.
    Gallery() : GameScreen(500) { sUpdates = sDraws = 0; }

    void enter() override {
        for (const std::string& picture : kPictures)
            mPictures.push_back(TextureManager::getManager()->getTexture(picture));
    }
    void exit() override {}
    void update(bool, float) override { ++sUpdates; }
    void draw(int) override {
        ++sDraws;
        for (const auto& picture : mPictures)
            EXPECT_TRUE(glIsTexture(picture->getName()));
    }

    static inline int sUpdates = 0, sDraws = 0;

private:
    std::vector<SharedPtr<Texture>> mPictures;
};

}

// Each frame prepares only one large picture. The player doesn't notice, because the transition hides the new
// screen until all its pictures are ready.
TEST(PicturesBehindCover, LargeOnesComeOnePerFrame) {
    const Hush hush;
    TestFolder folder;
    TestCanvas canvas(90, 160);
    FileManager::getInstancePtr()->addFileSystemRoot(folder.path, 0);
    // Pictures that are loaded already would need no frame and spoil the count.
    TextureManager::getManager()->clearAll();
    for (const std::string& picture : kPictures)
        ASSERT_TRUE(Host::Picture({1024, 1024, std::vector<std::uint8_t>(1024 * 1024 * 4, 200)})
                        .savePng(folder.path + picture));
    Host::Clock::stop(0);   // with a stopped clock, frames wait for the decoding threads
    ScreenManager::addScreenLoader(
        [](int id) -> ScreenManager::ScreenMaker {
            if (id != 500)
                return nullptr;
            return [] { return std::unique_ptr<GameScreen>(std::make_unique<Gallery>()); };
        },
        50);

    ScreenManager::change({.opens = {{500, {}}}, .cover = {{ScreenTransition::kFade}, {}, 0.2f}});
    const auto frame = [] {
        ScreenManager::update(0.02f);
        ScreenManager::draw();
    };
    // The screen is created only when the fade hides the view, so the first frames have no screen
    // at all.
    while (!ScreenManager::peekTop())
        frame();
    int waits = 0;
    // The count goes up before each frame, so it is the number of frames spent waiting: three
    // pictures and one more make 4.
    for (; ScreenManager::isWaitingForPictures(); frame())
        ++waits;
    EXPECT_EQ(waits, 4) << "one frame for each picture, and one before the screen begins";
    EXPECT_EQ(Gallery::sUpdates, 1) << "it begins when all pictures are ready";
    EXPECT_EQ(Gallery::sDraws, 1);
    EXPECT_TRUE(ScreenManager::isTransitionActive()) << "the transition still has to uncover the view";

    // The screen and its textures have to go while the canvas still exists.
    ScreenManager::shutDown();
    Host::Clock::resume();
}
