/*
 * Starts camera commands and then feeds the camera small time steps, checking where moves, zooms,
 * shakes and sequences leave it. A command only sets a change going; the updates after it carry it
 * out, so the tests alternate between letting time pass and reading the camera.
 */
#include "engine/scene/Camera.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/scene/CameraSequence.h"

#include <gtest/gtest.h>

namespace Tessaro {
namespace {

class Cameras : public testing::Test {
protected:
    Cameras() { screenMetrics().size = {320, 480}; }
    ~Cameras() override { screenMetrics() = {}; }
    // Rounds to whole steps of 1/64 s, which a float holds exactly, so the steps add up without
    // error.
    void run(float seconds) {
        for (int i = 0; i < int(seconds * 64 + 0.5f); ++i)
            camera.update(1 / 64.f);
    }

    Camera camera{{0, 0}, {20, 30}};
};

TEST_F(Cameras, MovesAndZoomsTogether) {
    camera.moveTo({10, 0}, 1);
    camera.zoomToWidth(10, 1);
    EXPECT_FALSE(camera.setPosition({5, 5}));
    run(0.25f);
    // The move eases in and out along a cosine: 10 · (1 − cos 45°) / 2 = 1.464 after a quarter of
    // its time.
    EXPECT_NEAR(camera.getPosition().x, 1.464f, 1e-3f);
    run(0.25f);
    EXPECT_NEAR(camera.getPosition().x, 5, 1e-3f);
    run(1);
    EXPECT_TRUE(camera.isIdle());
    EXPECT_NEAR(camera.getSize().y, 15, 0.02f);
    Vector2 middle = camera.worldToScreen(camera.getPosition());
    EXPECT_NEAR(middle.x, 160, 1e-3f);
    EXPECT_NEAR(middle.y, 240, 1e-3f);
    // World y points up, so the top edge of the screen lies half the height, 15 / 2, above the
    // camera.
    EXPECT_NEAR(camera.screenToWorld({0, 0}).y, 7.5f, 0.02f);
}

TEST_F(Cameras, ShakesBackToWhereItWas) {
    camera.shake(2, 5, 0.5f);
    run(0.2f);
    EXPECT_NE(camera.getPosition().y, 0);
    EXPECT_FALSE(camera.isMoving());
    run(0.5f);
    EXPECT_TRUE(camera.isIdle());
    EXPECT_NEAR(camera.getPosition().y, 0, 1e-4f);

    camera.shake(2, 5, 0.5f);
    run(0.1f);
    camera.finishCommands(true);
    EXPECT_NEAR(camera.getPosition().y, 0, 1e-4f);
}

TEST_F(Cameras, SequenceWaitsMovesAndHolds) {
    CameraSequence sequence;
    sequence.setCamera(&camera);
    sequence.addStep({.position = {8, 0}, .width = 20, .duration = 0.5f, .delay = 0.25f, .hold = 0.5f});
    auto play = [&](float seconds) {
        // Drops fractions of a step: the three calls run 12, 41 and 35 steps and stop at 0.19,
        // 0.83 and 1.375 s. These lie in the delay, in the hold from 0.75 to 1.25 s, and after it.
        for (int i = 0; i < int(seconds * 64); ++i) {
            sequence.update(1 / 64.f);
            camera.update(1 / 64.f);
        }
    };
    play(0.2f);
    EXPECT_TRUE(camera.isIdle());
    play(0.65f);
    EXPECT_NEAR(camera.getPosition().x, 8, 0.03f);
    EXPECT_TRUE(sequence.isBusy());
    play(0.55f);
    EXPECT_FALSE(sequence.isBusy());
    sequence.reset();
    EXPECT_EQ(camera.getPosition(), Vector2(0, 0));
}

}
}
