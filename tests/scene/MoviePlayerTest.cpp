// The test film lasts two seconds and is black. From 1.0 to 1.2 it is white, with a tone. From 1.5 on, its
// upper half is red, and this part repeats.

#include "engine/scene/MoviePlayer.h"
#include "engine/files/FileHelper.h"
#include "engine/files/FileManager.h"
#include "engine/render/Projection.h"
#include "engine/render/SpriteBatch.h"
#include "engine/sound/SoundManager.h"
#include "host/Clock.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"

#include <cmath>

using namespace Tessaro;

namespace {

// Read once and kept for the whole run, since the tests for broken files copy it again and again.
const std::string& flash() {
    static const std::string sBytes = *FileHelper::readFile(SOURCE_FOLDER "/tests/host/flash.mp4");
    return sBytes;
}

TEST(Movies, ShowWhatIsDueAndRepeatTheirEnd) {
    const auto movie = Host::openMovie(flash());
    ASSERT_TRUE(movie);
    EXPECT_NEAR(movie->seconds(), 2, 0.001);
    EXPECT_NEAR(movie->repeatsFrom(), 1.5, 0.001);
    // Green tells white from red. Times past the end fall back into the part from 1.5 to 2: 2.2
    // shows what 1.7 shows, and so does 9.7, after 16 rounds of half a second.
    const struct {
        double time;
        int red, green;   // in the upper half
    } kCases[] = {{0, 0, 0},     {0.9, 0, 0},   {1.1, 255, 255}, {1.3, 0, 0},
                  {1.8, 255, 0}, {2.2, 255, 0}, {9.7, 255, 0}};
    for (const auto& wanted : kCases) {
        const std::optional<Host::Picture> picture = movie->pictureAt(wanted.time, true);
        ASSERT_TRUE(picture) << wanted.time;
        EXPECT_NEAR(picture->at(80, 20)[0], wanted.red, 6) << wanted.time;
        EXPECT_NEAR(picture->at(80, 20)[1], wanted.green, 6) << wanted.time;
    }
    // A picture is handed out only when it differs from the one before, so asking again for the
    // same time gives nothing.
    EXPECT_FALSE(movie->pictureAt(9.7, true)) << "the picture hasn't changed";
}

TEST(Movies, BrokenFilesEndOrAreRefused) {
    EXPECT_FALSE(Host::openMovie(""));
    EXPECT_FALSE(Host::openMovie(std::string(5000, 'x')));
    // Damages the file at every 211th byte, once by flipping all bits of that byte and once by
    // ending the file there. Being refused and being opened are both fine; what counts is that the
    // calls return.
    for (std::size_t step = 211, i = step; i < flash().size(); i += step) {
        std::string bytes = flash();
        bytes[i] = char(~bytes[i]);
        for (const std::string& broken : {bytes, flash().substr(0, i)})
            if (const auto movie = Host::openMovie(broken)) {
                movie->takeSound();
                movie->pictureAt(movie->seconds() + 1, true);
            }
    }
}

class Cinema : public testing::Test {
protected:
    Cinema() {
        FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/tests/host", 90);
        auto speaker = Host::openLoopback();
        // The sound manager takes over the device, so this plain pointer is fetched before the
        // move. It is valid until the manager is destroyed.
        ear = speaker.get();
        SoundManager::getInstancePtr()->init("", std::move(speaker));
        Host::Clock::stop(0);
    }
    ~Cinema() override {
        // The player stops while the sound manager still exists.
        player->stop();
        SoundManager::destroyInstance();
        Host::Clock::resume();
    }
    bool isWhite() {
        canvas.clear();
        useScreenProjection({160, 128});
        SpriteBatch batch;
        batch.start();
        player->draw(batch, {{0, 0}, {160, 128}});
        batch.flush();
        // Looks at the lower half, which never turns red, so only the white flash can make this
        // true.
        return canvas.at(80, 100)[1] > 128;
    }

    TestCanvas canvas{160, 128};
    const Hush hush;
    Host::Loopback* ear;
    MoviePlayer* const player = MoviePlayer::getInstancePtr();
};

TEST_F(Cinema, PicturesFollowTheSound) {
    player->play("flash.mp4", false);
    double seen = 0, heard = 0, ended = 0;
    for (int frame = 0; frame < 180; ++frame) {
        const double now = frame / 60.0;
        // Listening takes 1/60 s of sound from the device, and this is what moves the sound
        // forward. Zero stands for "not heard yet", which works because the tone comes at 1 s.
        for (const float sample : ear->listen(1 / 60.0f))
            if (std::fabs(sample) > 0.05f && heard == 0)
                heard = now;
        player->update(1 / 60.0f);
        if (seen == 0 && isWhite())
            seen = now;
        if (player->takeEnded())
            ended = now;
    }
    EXPECT_NEAR(heard, 1, 0.04);
    EXPECT_NEAR(seen, heard, 0.04);
    EXPECT_NEAR(ended, 2, 0.04);
}

TEST_F(Cinema, GoesOnWhenTheSoundDeviceStandsStill) {
    player->play("flash.mp4", false);
    double ended = 0;
    for (int frame = 0; frame < 180 && ended == 0; ++frame) {
        // The device runs for half a second and then takes no more sound. The player waits for
        // about another half second before it goes on without it, so the film of 2 s ends at 2.5.
        if (frame < 30)
            ear->listen(1 / 60.0f);
        player->update(1 / 60.0f);
        if (player->takeEnded())
            ended = frame / 60.0;
    }
    EXPECT_NEAR(ended, 2.5, 0.1);
    for (const float sample : ear->listen(1))
        ASSERT_EQ(sample, 0) << "the sound no longer fits the picture";
}

TEST_F(Cinema, AMutedFilmRunsToo) {
    player->play("flash.mp4", true);
    float loudest = 0;
    // 125 frames are 2.08 s, just beyond the end.
    for (int frame = 0; frame < 125; ++frame) {
        for (const float sample : ear->listen(1 / 60.0f))
            loudest = std::max(loudest, std::fabs(sample));
        player->update(1 / 60.0f);
    }
    EXPECT_EQ(loudest, 0);
    EXPECT_TRUE(player->takeEnded());
}

TEST_F(Cinema, AFilmThatCannotBeReadEndsAtOnce) {
    player->play("nothing.mp4", false);
    player->update(1 / 60.0f);
    EXPECT_TRUE(player->takeEnded());
    // Asking for the end also clears it, so it is reported once.
    EXPECT_FALSE(player->takeEnded());
}

}
