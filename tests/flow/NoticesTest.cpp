// Notices above the screens: their order, and which fingers they take.

#include "engine/files/FileManager.h"
#include "engine/render/Projection.h"
#include "game/flow/NotificationSingleton.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"

using namespace Fluvo;
using namespace Tessaro;

namespace {

// The notices are a singleton shared by all tests, so they are cleared before and after each one.
class Notices : public testing::Test {
protected:
    Notices() { notices->clearAll(); }
    ~Notices() override { notices->clearAll(); }

    void run(float seconds) {
        // Adding a half rounds to the nearest whole frame, so a product just below a whole number
        // doesn't lose one.
        for (int frames = int(seconds * 60 + 0.5f); frames > 0; frames--)
            notices->afterUpdate(1 / 60.0f);
    }
    // The place is a share of the screen, so {0.5, 0.5} is its middle whatever its size. Returns
    // whether the notices took the touch.
    bool touch(TouchRecord::Phase phase, int finger, Vector2 share) {
        return notices->interceptTouch({phase, finger, share * screenMetrics().size, {}});
    }

    const Hush hush;
    TestCanvas canvas;
    NotificationSingleton* const notices = NotificationSingleton::getInstancePtr();
};

constexpr Vector2 kOnIt = {0.5f, 0.16f}, kBeside = {0.5f, 0.5f};

TEST_F(Notices, AreShownOneAfterTheOther) {
    // A notice of an unknown kind is dropped and must not hold up those after it.
    notices->enqueue({"never shown", 1, 0, "unknown"});
    run(0.1f);
    EXPECT_FALSE(notices->isShown());
    notices->post("first", 1);
    notices->enqueue({"urgent", 1, 1, "hd_assets"});
    // The checks come 0.5, 1.9 and 3.7 seconds after both were queued. By 1.9 the first has made
    // way for the second, and by 3.7 both are over.
    run(0.5f);
    EXPECT_TRUE(notices->isShown());
    run(1.4f);
    EXPECT_TRUE(notices->isShown()) << "the second one";
    run(1.8f);
    EXPECT_FALSE(notices->isShown());
}

TEST_F(Notices, TakeOnlyFingersThatGoDownOnThem) {
    notices->post("saved", 5);
    run(0.5f);
    EXPECT_FALSE(touch(TouchRecord::kBegan, 1, kBeside));   // a finger that digs, and passes below the notice
    EXPECT_FALSE(touch(TouchRecord::kMoved, 1, kOnIt));
    // Where a finger goes down decides about all its later touches: finger 2 stays taken when it
    // slides off, as finger 1 stays free when it passes over the notice.
    EXPECT_TRUE(touch(TouchRecord::kBegan, 2, kOnIt));
    EXPECT_TRUE(touch(TouchRecord::kMoved, 2, kBeside));
    EXPECT_FALSE(touch(TouchRecord::kEnded, 1, kOnIt));
    EXPECT_TRUE(touch(TouchRecord::kEnded, 2, kBeside));
    run(0.5f);
    // The notice was posted for 5 seconds, but about one has passed.
    EXPECT_FALSE(notices->isShown()) << "it leaves when it is touched";
    EXPECT_FALSE(touch(TouchRecord::kBegan, 2, kOnIt));
}

TEST_F(Notices, AWheelAndABarShowThatSomethingIsLoading) {
    // The pictures come from the built bundle, so the game's content has to be built first.
    FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/build/bundle/Content", 90);
    // Clears the canvas first, so that nothing drawn earlier counts. A single pixel whose first
    // channel isn't zero is enough.
    const auto isSeen = [&](Vector2 corner) {   // in a square of the wheel's size
        canvas.clear();
        notices->afterDraw();
        const Host::Picture picture = canvas.picture();
        for (int i = 0; i < 36 * 36; i++)
            if (picture.at(int(corner.x) + i % 36, int(corner.y) + i / 36)[0] > 0)
                return true;
        return false;
    };
    constexpr Vector2 kWheel = {571, 5}, kBar = {342, 1198};
    notices->showBusy();
    notices->showDownload(0.7f);
    run(0.5f);
    EXPECT_TRUE(isSeen(kWheel));
    EXPECT_TRUE(isSeen(kBar));
    // For looking at by eye: the test doesn't compare it with anything.
    canvas.save("busy.png");
    run(2.5f);   // both disappear unless they are requested again
    EXPECT_FALSE(isSeen(kWheel));
    EXPECT_FALSE(isSeen(kBar));
}

TEST(Subtitle, IsAtTheBottomOfTheScreen) {
    const Hush hush;
    TestCanvas canvas;
    SpriteBatch batch;
    Subtitle subtitle;
    subtitle.show("Hello!", "Gubbo", 1);
    subtitle.update(0.5f);
    // The test calls draw() itself, so it also has to set the projection for it.
    useScreenProjection();
    subtitle.draw(batch);
    EXPECT_GT(canvas.at(360, 1250)[0], 0);
}

}
