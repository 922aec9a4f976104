/*
 * Feeds a meter with frames of a given length until it reports that it is finished, and checks the
 * quality and detail it settles on and, for steady rates, how long that took. The last test saves
 * such a result in a folder of its own and loads it again over other values.
 */
#include "game/play/FrameRateMeter.h"

#include "game/data/settings/GraphicsQuality.h"
#include "host/Folders.h"
#include "tests/TestFolder.h"

using Fluvo::FrameRateMeter;

TEST(FrameRate, DecidesWhatTheDeviceCanDraw) {
    const struct {
        int first, framesPerSecond;
        int quality;
        bool isDetailed;
        // At 20 frames per second the meter needs 13 seconds to come down from quality 4, but 5
        // seconds from quality 1.
        int seconds;
    } cases[] = {{4, 60, 4, true, 5},   {4, 40, 4, true, 5},  {4, 30, 4, false, 5},
                 {4, 20, 0, false, 13}, {1, 20, 0, false, 5}, {1, 30, 1, false, 5}};
    for (const auto& test : cases) {
        FrameRateMeter rate(test.first);
        const float dt = 1 / float(test.framesPerSecond);
        int frames = 0;
        while (rate.addFrame(dt) != FrameRateMeter::Finished)
            ++frames;
        EXPECT_EQ(rate.getQuality(), test.quality) << test.framesPerSecond;
        EXPECT_EQ(rate.isHighDetail(), test.isDetailed) << test.framesPerSecond;
        EXPECT_NEAR(float(frames) * dt, float(test.seconds), 0.3f) << test.framesPerSecond;
    }
}

TEST(FrameRate, ForgivesTwoLongFrames) {
    FrameRateMeter rate(4);
    FrameRateMeter::Step step = FrameRateMeter::Measuring;
    // Frames 60 and 90 last a whole second, the others a fortieth.
    for (int frame = 0; step == FrameRateMeter::Measuring; ++frame)
        step = rate.addFrame(frame == 60 || frame == 90 ? 1 : 1 / 40.0f);
    EXPECT_EQ(step, FrameRateMeter::Finished);
    EXPECT_EQ(rate.getQuality(), 4);
}

TEST(FrameRate, IsRememberedWithWhatTheDeviceDoesWithout) {
    using namespace Fluvo::GraphicsQuality;
    const TestFolder home;
    const Host::Folders before = Host::folders();
    Host::folders().library = home.path;
    load();
    EXPECT_FALSE(isKnown());
    set(2);
    setHighDetail(false);
    save();
    set(kBest);
    setHighDetail(true);
    load();
    EXPECT_TRUE(isKnown());
    EXPECT_EQ(get(), 2);
    EXPECT_FALSE(isHighDetail());
    // Loading once more from the usual folder keeps the values of this test away from later ones.
    Host::folders() = before;
    load();
}
