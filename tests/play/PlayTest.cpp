// Tests single parts of the gameplay screen. The scripts in tests/scripts play whole levels.

#include "engine/core/Message.h"
#include "engine/files/FileManager.h"
#include "game/data/rewards/Inventory.h"
#include "game/data/rewards/PowerupTutorial.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/play/LevelCamera.h"
#include "game/play/StrokeRecorder.h"
#include "game/play/VelocityCamera.h"
#include "game/world/WorldListener.h"
#include "tests/TestFolder.h"
#include "tests/TestTables.h"

namespace Fluvo {
namespace {

using Tessaro::Vector2;

// Builds the report of a finger that goes from one x to another at y = 0. `hit` is true by
// default, because a stroke without a single hit is dropped.
FingerReport report(FingerReport::Kind kind, float from, float to, bool hit = true) {
    return {0, kind, {from, 0}, {to, 0}, hit};
}

// Five reports become one stroke with three touches, at x = 0, 1 and 2.05. The step of 0.05 is
// left out, Up adds no touch, and getStrokes() shows nothing until the finger is up.
TEST(Strokes, AreRecordedSavedAndRead) {
    StrokeRecorder recorder;
    recorder.record(report(FingerReport::Down, 0, 0));
    recorder.record(report(FingerReport::Moved, 0, 1));
    recorder.nextFrame();
    recorder.record(report(FingerReport::Moved, 1, 1.05f));   // too little to count
    recorder.record(report(FingerReport::Moved, 1.05f, 2.05f));
    EXPECT_TRUE(recorder.getStrokes().empty());
    recorder.record(report(FingerReport::Up, 2.05f, 2.05f, false));

    ASSERT_EQ(recorder.getStrokes().size(), 1u);
    ASSERT_EQ(recorder.getStrokes()[0].touches.size(), 3u);

    const TestFolder folder;
    ASSERT_TRUE(writeStrokes(folder.path + "/first_hints.xml", recorder.getStrokes()));
    // writeStrokes() takes a full path, but readStrokes() gets a path inside a root, so the folder
    // must be a root before the file is read.
    Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(folder.path, 90);
    const std::vector<Stroke> read = readStrokes("/first_hints.xml");
    ASSERT_EQ(read.size(), 1u);
    ASSERT_EQ(read[0].touches.size(), 3u);
    EXPECT_EQ(read[0].touches[2].frame, 1);
    // The step that was left out ended at 1.05. The next touch starts there and not at 1, where
    // the last recorded touch ended.
    EXPECT_EQ(read[0].touches[2].previous, Vector2(1.05f, 0));
    EXPECT_EQ(read[0].touches[2].position, Vector2(2.05f, 0));
}

// A single step of 0.05 is too little to count, but the steps must add up. After 100 of them the
// finger is at x = 5, and the last recorded touch must be within 0.15 of it.
TEST(Strokes, OfASlowFingerAreRecorded) {
    StrokeRecorder recorder;
    recorder.record(report(FingerReport::Down, 0, 0));
    for (int i = 0; i < 100; ++i)
        recorder.record(report(FingerReport::Moved, 0.05f * float(i), 0.05f * float(i + 1)));
    recorder.record(report(FingerReport::Up, 5, 5, false));
    EXPECT_NEAR(recorder.getStrokes().at(0).touches.back().position.x, 5, 0.15f);
}

TEST(Strokes, ThatDugNothingAreDropped) {
    StrokeRecorder recorder;
    recorder.record(report(FingerReport::Down, 0, 0, false));
    recorder.record(report(FingerReport::Moved, 0, 5, false));
    recorder.record(report(FingerReport::Up, 5, 5, false));
    // Another finger goes down to check that a new touch doesn't bring back the one that was
    // dropped.
    recorder.record(report(FingerReport::Down, 5, 5, false));
    EXPECT_TRUE(recorder.getStrokes().empty());
}

// A tap on an object is a stroke, too. The next one begins where the finger goes down again.
TEST(Strokes, AreSeparateForEachTouch) {
    StrokeRecorder recorder;
    recorder.record(report(FingerReport::Down, 3, 3));
    recorder.record(report(FingerReport::Up, 3, 3));
    recorder.record(report(FingerReport::Down, 50, 50, false));
    recorder.record(report(FingerReport::Moved, 50, 60));
    recorder.record(report(FingerReport::Taken, 60, 60, false));
    ASSERT_EQ(recorder.getStrokes().size(), 2u);
    EXPECT_EQ(recorder.getStrokes()[0].touches.size(), 1u);
    // The finger hit nothing where it went down, at x = 50, but its move did. The stroke still
    // begins at 50.
    EXPECT_EQ(recorder.getStrokes()[1].touches.front().position, Vector2(50, 0));
}

TEST(Strokes, OfHintsHaveNoGaps) {
    constexpr float kFastest = 5;   // units from one touch to the next
    Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/content", 90);
    for (const auto& file : std::filesystem::directory_iterator(SOURCE_FOLDER "/content/Fluvo/Levels")) {
        const std::string name = file.path().filename();
        if (!name.ends_with("_hints.xml"))
            continue;
        const std::vector<Stroke> strokes = readStrokes("/Fluvo/Levels/" + name);
        EXPECT_FALSE(strokes.empty()) << name;
        // Gaps are measured only inside a stroke, since the finger is lifted between two strokes.
        for (const Stroke& stroke : strokes)
            for (std::size_t i = 1; i < stroke.touches.size(); ++i)
                EXPECT_LT(distance(stroke.touches[i - 1].position, stroke.touches[i].position), kFastest)
                    << name;
    }
}

// Runs the camera at 60 frames per second and drops a part of a frame: 0.5 seconds are 30 updates.
void wait(LevelCamera& camera, float seconds) {
    for (int frame = 0; frame < int(seconds * 60); ++frame)
        camera.update(1 / 60.0f);
}

TEST(LevelCamera, NeverLooksBeyondTheLevel) {
    LevelCamera camera;
    camera.load({{"CameraSize", Vector2(64, 96)}});
    const Vector2 full = camera.getFullSize();   // depends on the shape of the screen
    // The level is lower than the full view by kSky. With the sky above it, it fills the view
    // exactly, so nothing is left to scroll.
    const float top = full.y / 2 - LevelCamera::kSky;
    camera.fit(AABB({-full.x / 2, -full.y / 2}, {full.x / 2, top}));
    EXPECT_FALSE(camera.canScroll());

    camera.moveTo({full.x / 2, full.y / 2}, 0.5f, 0.3f);
    wait(camera, 0.5f);
    EXPECT_FALSE(camera.isMoving());
    // The target is the corner of the full view, but half a view must stay inside the level. Its
    // half width is full.x / 4, so its centre stops at full.x / 2 - full.x / 4. In the same way,
    // its upper edge stops at `top`.
    EXPECT_NEAR(camera.camera().getPosition().x, full.x / 4, 0.01f);
    EXPECT_NEAR(camera.camera().getPosition().y, top - full.y / 4, 0.01f);
    EXPECT_NEAR(camera.camera().getSize().x, full.x / 2, 0.01f);

    camera.visit({0, 0}, 0.3f, 0.1f, 0.2f);
    // A visit starts close to its target without any update, and the camera goes back to the full
    // view by itself.
    EXPECT_NEAR(camera.camera().getSize().x, full.x * 0.3f, 0.01f);
    wait(camera, 0.6f);
    EXPECT_NEAR(camera.camera().getSize().x, full.x, 0.01f);
}

TEST(LevelCamera, IsAsWideAsTheLevelAndScrollsHighLevels) {
    LevelCamera camera;
    camera.load({{"CameraSize", Vector2(64, 96)}});
    const Vector2 before = camera.getFullSize();
    // The view has to grow by half to be as wide as the level. If its height grows with it, the 20
    // units more make sure that the level is still higher than the view.
    const float width = before.x * 1.5f, height = before.y * 1.5f + 20;
    camera.fit(AABB({0, 0}, {width, height}));
    EXPECT_NEAR(camera.getFullSize().x, width, 0.01f);
    ASSERT_TRUE(camera.canScroll());
    EXPECT_EQ(camera.getScroll(), 0);
    // A scroll of 0 is the lower end, where the camera starts, and 1 is the upper end, where the
    // sky is in view.
    camera.scrollTo(1);
    EXPECT_NEAR(camera.getView().max.y, height + LevelCamera::kSky, 0.01f);
    EXPECT_NEAR(camera.getScroll(), 1, 0.001f);
}

TEST(VelocityCamera, ScrollsAfterItsStartAndNeverFasterThanItsLimit) {
    const auto send = [](int id, const Tessaro::PropertyList& properties = {}) {
        Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, id, properties);
    };
    Tessaro::Camera view({}, {64, 96});
    VelocityCamera scroll(view);
    scroll.limit = -100;
    struct Case {
        float speed, perSecond;
    };
    // Speeds are negative because the view moves down, so the limit is the lowest value allowed.
    // In half a second, -50 moves the view by -25, while -300 is cut to -100 and moves it by -50.
    for (const auto& [speed, perSecond] : {Case{-50, -50}, Case{-300, -100}}) {
        view.setPosition({});
        send(VelocityCamera::kReset);
        send(VelocityCamera::kSetSpeed, {{"VelCameraVelocity", speed}});
        // A speed alone moves nothing. The view stays where it is until kStart comes, and again
        // after kStop.
        scroll.update(1);
        EXPECT_EQ(view.getPosition().y, 0);
        send(VelocityCamera::kStart);
        scroll.update(0.5f);
        EXPECT_FLOAT_EQ(view.getPosition().y, perSecond / 2);
        send(VelocityCamera::kStop);
        scroll.update(1);
        EXPECT_FLOAT_EQ(view.getPosition().y, perSecond / 2);
    }
}

TEST(PowerupTutorial, GivesTheFirstPowerupOnlyOnce) {
    TestTables tables;
    using namespace GameSettings;
    powerups().reset();
    PowerupTutorial tutorial;
    EXPECT_EQ(tutorial.showPowerup(kMagnet).key, "POWERUP_TUTORIAL_LOCKED");
    ASSERT_TRUE(powerups().unlock(kMagnet));

    const int before = powerups().getCount(kMagnet);
    EXPECT_TRUE(tutorial.showPowerup(kMagnet).isFirstTime);
    EXPECT_EQ(powerups().getCount(kMagnet), before + 1);
    // This is a new tutorial object, so the memory of the first time can't be a member of the old
    // one.
    EXPECT_EQ(PowerupTutorial().showPowerup(kMagnet).key, "VACUUM_DESC");
    EXPECT_EQ(powerups().getCount(kMagnet), before + 1);
}

TEST(PowerupTutorial, OffersTheHintAfterEnoughRetries) {
    TestTables tables;
    using namespace GameSettings;
    hints().reset();
    const int enough = int(getTuningValue("HintTutorialRetryThreshold"));
    PowerupTutorial tutorial;
    // With fewer retries than the table asks for, showing the hint neither counts as the first
    // time nor gives one away. The count of 1 at the end proves it.
    for (int retries = 0; retries < enough; ++retries) {
        tutorial.setRetryCount(retries);
        EXPECT_FALSE(tutorial.showHint().isFirstTime);
    }
    tutorial.setRetryCount(enough);
    EXPECT_TRUE(tutorial.isHintDueFor("s_new_beginnings"));
    EXPECT_TRUE(tutorial.showHint().isFirstTime);
    EXPECT_FALSE(tutorial.showHint().isFirstTime);
    EXPECT_EQ(hints().getCount(), 1);

    // Without a threshold in the table, the hint is due from the first retry on.
    Tessaro::DatabaseManager::executeQuery(
        kGameDatabase, "DELETE FROM HintPowerupInfo WHERE Variable = 'HintTutorialRetryThreshold'");
    tutorial.setRetryCount(0);
    EXPECT_FALSE(tutorial.isHintDueFor("s_new_beginnings")) << "not at the first try";
    tutorial.setRetryCount(1);
    EXPECT_TRUE(tutorial.isHintDueFor("s_new_beginnings"));
}

}
}
