// Checks what can really be heard, with a loopback device and sounds that are made here.

#include "engine/files/FileManager.h"
#include "engine/sound/SoundManager.h"
#include "host/Clock.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdint>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <numbers>
#include <unistd.h>

namespace {

using namespace Tessaro;
namespace fs = std::filesystem;

constexpr int kRate = Host::Loopback::kRate;

// A WAV file with a steady tone. Its length should be a whole number of cycles.
std::string tone(double frequency, double seconds) {
    // The length is cut to a whole number of samples.
    std::vector<std::int16_t> samples(std::size_t(seconds * kRate));
    for (std::size_t i = 0; i < samples.size(); ++i)
        samples[i] = std::int16_t(8000 * std::sin(2 * std::numbers::pi * frequency * double(i) / kRate));
    const std::uint32_t size = std::uint32_t(samples.size() * 2);
    // The four dots keep the place of the RIFF size, which is known only when the rest of the file
    // is complete.
    std::string file = "RIFF....WAVEfmt ";
    // Appends the bytes of a number as they lie in memory. The type of the argument decides how
    // wide the field is, so the casts below are part of the file format. WAV expects the lowest
    // byte first.
    const auto put = [&](auto number) { file.append(reinterpret_cast<char*>(&number), sizeof number); };
    // The format block has 16 bytes: PCM, one channel, the rate, the bytes per second, 2 bytes per
    // frame and 16 bits per sample.
    put(std::uint32_t(16));
    put(std::uint16_t(1));
    put(std::uint16_t(1));
    put(std::uint32_t(kRate));
    put(std::uint32_t(kRate * 2));
    put(std::uint16_t(2));
    put(std::uint16_t(16));
    file += "data";
    put(size);
    file.append(reinterpret_cast<char*>(samples.data()), size);
    // The RIFF size leaves out the first eight bytes, which are the tag and the size itself. For
    // 100 samples, the data has 200 bytes, the file 244, and this number is 236.
    const std::uint32_t rest = std::uint32_t(file.size() - 8);
    std::memcpy(&file[4], &rest, 4);
    return file;
}

// The amplitude of one frequency in the recorded sound.
double amount(const std::vector<float>& heard, double frequency) {
    // Compares the sound with a cosine and a sine of the wanted frequency. Together they find the
    // tone whatever its phase is, so it doesn't matter at which point of a cycle the recording
    // starts.
    double real = 0, imaginary = 0;
    // The recording has two interleaved channels. Only the first one is measured, hence the index
    // i * 2.
    const std::size_t frames = heard.size() / 2;
    for (std::size_t i = 0; i < frames; ++i) {
        const double angle = 2 * std::numbers::pi * frequency * double(i) / kRate;
        real += heard[i * 2] * std::cos(angle);
        imaginary += heard[i * 2] * std::sin(angle);
    }
    // A sine with amplitude a adds up to a * frames / 2, so this factor gives a again. It is exact
    // if the recording holds whole cycles, as 0.25 s of 500 Hz does with 125. An empty recording
    // would give NaN.
    return 2 * std::hypot(real, imaginary) / double(frames);
}

// The highest absolute sample of both channels, or 0 if nothing was recorded. Unlike amount, it
// notices sound of every frequency, so it can prove silence.
double loudest(const std::vector<float>& heard) {
    double peak = 0;
    for (float sample : heard)
        peak = std::max(peak, double(std::abs(sample)));
    return peak;
}

// Gives each test its own sound files, a stopped clock and a manager that plays into a loopback
// device. Time passes only through listen or Clock::advance, so the tests don't depend on the
// speed of the machine.
class Sound : public testing::Test {
protected:
    void SetUp() override {
        Host::Clock::stop(0);
        // The process id keeps test programs that run at the same time out of each other's
        // folders.
        mFolder = fs::temp_directory_path() / ("puddlefind-sound-test-" + std::to_string(getpid()));
        // The three tones have 250, 200 and 1000 whole cycles. Therefore the end of a file joins
        // its beginning without a jump, which the tests for gaps need.
        write("/a.wav", tone(500, .5));
        write("/loop.wav", tone(800, .25));
        write("/music.wav", tone(1000, 1));
        write("/broken.wav", "RIFF and nothing else");
        write("/sounds.xml", R"(<SoundList>
            <Group id="1"><Sound filename="/a.wav" volume="0.5"/><Sound filename="/missing.wav"/></Group>
            <Group id="2" loop="Yes"><Sound filename="/loop.wav"/></Group>
            <Group id="3" loop="1"><Sound filename="/loop.wav"/></Group>
            <Group id="4"><Sound filename="/broken.wav"/></Group>
            <Music><Group id="500"><Track filename="/music.wav"/></Group></Music></SoundList>)");
        // The path is the same for all tests of one process, so the folder is mounted once,
        // although its files are deleted and written again for each test.
        static bool sIsMounted = false;
        if (!sIsMounted)
            FileManager::getInstancePtr()->addFileSystemRoot(mFolder, 50);
        sIsMounted = true;
        auto speaker = Host::openLoopback();
        ASSERT_TRUE(speaker);
        // The pointer has to be taken before the device is moved into init. From then on the
        // fixture only borrows the device and must not delete it.
        mEars = speaker.get();
        ASSERT_TRUE(sounds()->init("/sounds.xml", std::move(speaker)));
    }
    void TearDown() override {
        SoundManager::destroyInstance();
        fs::remove_all(mFolder);
    }

    void write(const std::string& path, const std::string& bytes) {
        fs::create_directories(mFolder);
        // The path begins with a slash, so it is appended as text: the / operator of fs::path
        // would drop the folder. The stream is closed at the end of the statement, so the file is
        // complete when this returns.
        std::ofstream(mFolder.string() + path, std::ios::binary) << bytes;
    }
    static SoundManager* sounds() { return SoundManager::getInstancePtr(); }
    std::vector<float> listen(float seconds) {
        std::vector<float> heard = mEars->listen(seconds);
        // The clock follows the device by the same time. Advancing the clock without listening, as
        // one test does, looks like a device that stands still.
        Host::Clock::advance(seconds);
        return heard;
    }

    fs::path mFolder;
    Host::Loopback* mEars = nullptr;
};

TEST_F(Sound, AGroupIsHeardOnceAtItsVolumeAndPitch) {
    EXPECT_EQ(sounds()->playSound(1), 0);
    const double normal = amount(listen(.25f), 500);
    EXPECT_GT(normal, .05);
    // After .25 + .5 s, the tone of half a second is over, so the next piece must be silent.
    listen(.5f);
    EXPECT_EQ(loudest(listen(.1f)), 0);

    // Half the volume and twice the pitch: the 500 Hz tone becomes 1000 Hz and lasts only .25 s,
    // so the .2 s recorded here lie inside it.
    sounds()->playSound(1, 0, .5f, 2);
    const std::vector<float> high = listen(.2f);
    EXPECT_NEAR(amount(high, 1000), normal / 2, normal * .05);
    EXPECT_LT(amount(high, 500), normal * .05);
}

// The device may stand still for a while, for example because another program uses it.
TEST_F(Sound, SoundsThatTheDeviceMissedAreNotPlayedLater) {
    for (int i = 0; i < 5; ++i) {
        sounds()->playSound(1);
        Host::Clock::advance(1);   // the device stands still
        sounds()->update();
    }
    // Equal tones that start together add up. The limit of 1.5 below has room for one of them, but
    // not for two.
    const double missed = amount(listen(.25f), 500);
    // Lets the rest fade out, so that the sound used for comparison is measured alone.
    listen(1);
    sounds()->playSound(1);
    EXPECT_LT(missed, 1.5 * amount(listen(.25f), 500)) << "only the last one is heard";

    sounds()->playSound(1, 0, 1, .1f);   // at this pitch, it lasts five seconds
    listen(1);
    sounds()->pauseAll(true);
    // The pause is far longer than the sound. Only 2.5 of its five seconds are played in this
    // test, so it must still be heard at the end, unless the pause counted as playing time.
    listen(30);
    sounds()->pauseAll(false);
    listen(1);
    EXPECT_GT(loudest(listen(.5f)), 0) << "slow and paused sounds aren't skipped";
}

TEST_F(Sound, MissingSoundsAreSilent) {
    EXPECT_EQ(sounds()->playSound(99), -1);
    EXPECT_EQ(sounds()->playSound(1, 1, 1, 1), -1);   // its file is missing
    sounds()->playSound(4);
    sounds()->playSoundFile("/nowhere.wav");
    // Even an unknown group gives an object that can be used, so callers may play it without
    // checking the pointer.
    const auto none = sounds()->requestSoundFromGroup(99);
    none->play();
    EXPECT_EQ(none->getState(), SoundEffectInstance::Stopped);
    EXPECT_FALSE(sounds()->playMusic(99));
    EXPECT_EQ(loudest(listen(.1f)), 0);
}

TEST_F(Sound, AddedSoundsAreOnlyChosenIfTheirFileExists) {
    for (const char* path : {"/missing.wav", "/a.wav"})
        sounds()->addSound(7, path, false, true, false, 1);
    // The missing file gets no index. So /a.wav, though added second, has index 0, and there is no
    // index 1.
    EXPECT_EQ(sounds()->playSound(7, 1, 1, 1), -1);
    EXPECT_EQ(sounds()->playSound(7), 0);
    EXPECT_GT(loudest(listen(.1f)), .05);
}

TEST_F(Sound, ALoopHasNoGapsAndEndsWithItsPointer) {
    auto loop = sounds()->requestSoundFromGroup(2);
    EXPECT_EQ(loop->getState(), SoundEffectInstance::Stopped);
    loop->play();
    listen(.1f);
    const std::vector<float> heard = listen(1);   // four passes of the loop
    // For a pure tone, the peak and the amount at its frequency are equal. A gap of 5 ms in each
    // pass of 250 ms would lower the amount by 2 percent but leave the peak as it is, which is
    // more than the tolerance of 1 percent.
    const double peak = loudest(heard);
    // A gap or a click would show as energy beside the tone.
    EXPECT_NEAR(amount(heard, 800), peak, peak * .01);

    loop->pause();
    // This piece isn't checked, so the sound may take up to .05 s to fall silent.
    listen(.05f);
    EXPECT_EQ(loop->getState(), SoundEffectInstance::Paused);
    EXPECT_EQ(loudest(listen(.1f)), 0);
    loop->resume();
    EXPECT_EQ(loop->getState(), SoundEffectInstance::Playing);
    EXPECT_GT(loudest(listen(.1f)), .1);
    // This was the only pointer to the instance. Dropping it must end the loop, because nobody
    // could stop it afterwards.
    loop.reset();
    listen(.05f);
    EXPECT_EQ(loudest(listen(.1f)), 0);

    // loop="1" doesn't count as a loop, so this sound ends by itself.
    sounds()->requestSoundFromGroup(3)->play();
    // The temporary pointer is gone already, but a sound that isn't a loop plays on to its end,
    // here after .25 s.
    EXPECT_GT(loudest(listen(.1f)), .1);
    listen(.3f);
    EXPECT_EQ(loudest(listen(.1f)), 0);
}

TEST_F(Sound, AnInstancePlaysAgainAfterItsEnd) {
    const auto sound = sounds()->requestSoundFromGroup(1);
    for (int i = 0; i < 2; ++i) {
        sound->play();
        EXPECT_EQ(sound->getState(), SoundEffectInstance::Playing);
        EXPECT_GT(loudest(listen(.1f)), .05);
        // Together with the .1 s above, this passes the end of the half second, and only then may
        // the state be Stopped.
        listen(.5f);
        EXPECT_EQ(sound->getState(), SoundEffectInstance::Stopped);
    }
}

TEST_F(Sound, ADownloadedFileReplacesTheOldOne) {
    sounds()->playSound(1);
    listen(.6f);
    // The new tones differ from the old 500 Hz, so the frequency shows which file is heard. Index
    // 1 had no file until now, but its place in the group was kept.
    write("/a.wav", tone(700, .5));
    write("/missing.wav", tone(900, .5));
    for (const char* path : {"/a.wav", "/missing.wav"})
        sounds()->makeSoundAvailable(path, false);
    for (int index : {0, 1}) {
        EXPECT_EQ(sounds()->playSound(1, index, 1, 1), index);
        EXPECT_GT(amount(listen(.25f), index == 0 ? 700 : 900), .05);
        // .25 + .4 s is longer than a tone, so the two don't overlap.
        listen(.4f);
    }
}

TEST_F(Sound, MusicLoopsWithoutAGap) {
    sounds()->setMusicVolume(1);
    EXPECT_TRUE(sounds()->playMusic(500));
    listen(.2f);
    // Three passes of the music, which lasts one second. The loop is checked with peak and amount,
    // as for the sounds.
    const std::vector<float> heard = listen(3);
    const double peak = loudest(heard);
    EXPECT_GT(peak, .1);
    EXPECT_NEAR(amount(heard, 1000), peak, peak * .01);

    EXPECT_TRUE(sounds()->playMusic(500, false));   // goes on, doesn't restart
    EXPECT_EQ(sounds()->getMusicTrackIndex(), 0);
    sounds()->setMusicVolume(.5f);
    listen(.1f);
    EXPECT_NEAR(loudest(listen(.2f)), peak / 2, peak * .02);
    sounds()->pauseAll(true);
    listen(.05f);
    EXPECT_EQ(loudest(listen(.1f)), 0);
    sounds()->pauseAll(false);
    EXPECT_GT(loudest(listen(.1f)), .05);
    sounds()->stopMusic();
    EXPECT_FALSE(sounds()->isMusicPlaying());
}

TEST_F(Sound, LoopsGoOnWhenTheDeviceChanges) {
    sounds()->setMusicVolume(1);
    sounds()->playMusic(500);
    const auto loop = sounds()->requestSoundFromGroup(2), single = sounds()->requestSoundFromGroup(1),
               paused = sounds()->requestSoundFromGroup(2);
    for (const auto& sound : {loop, single, paused})
        sound->play();
    paused->pause();
    // The film and the single sound both use 500 Hz, the loops 800 and the music 1000. One
    // measurement for each frequency can therefore tell what survives the change of the device.
    const auto film = sounds()->playFilm(tone(500, 1), .5f, 1);
    // The single sound lasts .5 s, so it is still playing when the device changes and doesn't just
    // end by itself.
    listen(.2f);
    EXPECT_FALSE(film->hasEnded());
    mEars->changeDevice();
    EXPECT_TRUE(film->hasEnded()) << "the film goes on without its sound";
    EXPECT_EQ(single->getState(), SoundEffectInstance::Stopped);
    listen(.1f);
    const std::vector<float> heard = listen(1);
    EXPECT_GT(amount(heard, 1000), .1);
    EXPECT_GT(amount(heard, 800), .1);
    EXPECT_LT(amount(heard, 500), .01);
    // If the paused loop had started again, it would go on at 800 Hz after the other one stops,
    // and the amount would stay above half.
    const double one = amount(heard, 800);
    loop->stop();
    EXPECT_LT(amount(listen(1), 800), one / 2) << "the paused loop stays paused";
    single->play();
    EXPECT_GT(amount(listen(.2f), 500), .05);
}

TEST_F(Sound, MusicFadesDownForAJingleAndBackUp) {
    const auto playOn = [&](float seconds) {
        std::vector<float> heard;
        for (float t = 0; t < seconds; t += .05f) {
            sounds()->update();
            // Each step replaces the last recording, so the result is the volume at the end of the
            // time and not an average over the fade.
            heard = listen(.05f);
        }
        return amount(heard, 1000);
    };
    sounds()->setMusicVolume(.5f);
    sounds()->playMusic(500);
    const double normal = playOn(.3f);
    // The jingle is a 500 Hz tone of half a second. It doesn't disturb the measurement of the
    // music at 1000 Hz.
    sounds()->playJingle(1, 1 / 3.f);
    EXPECT_NEAR(playOn(.4f), normal / 3, normal * .03);
    EXPECT_EQ(sounds()->getMusicVolume(), .5f);   // the player's own setting doesn't change
    // Now the jingle has been over for about .9 s. The music must be on its way up, neither still
    // at a third nor already back, which shows that it fades instead of jumping.
    const double returning = playOn(1);
    EXPECT_GT(returning, normal * .4);
    EXPECT_LT(returning, normal * .9);
    EXPECT_NEAR(playOn(2), normal, normal * .03);
}

// Sixty equal sounds in one frame are at most about twice as loud as one. After a hundred sounds at once,
// others can still be played.
TEST_F(Sound, ManySoundsAtOnceAreNotTooLoud) {
    sounds()->playSound(1);
    const double one = loudest(listen(.05f));
    for (int i = 0; i < 60; ++i)
        sounds()->playSound(1);
    // The first sound is still playing, so 61 tones overlap here.
    EXPECT_LT(loudest(listen(.05f)), one * 2.1);
    for (int i = 0; i < 100; ++i)
        sounds()->requestSoundFromGroup(1)->play();
    // All hundred sounds last half a second, so they have ended by now and must have made room for
    // another one.
    listen(1);
    sounds()->requestSoundFromGroup(1)->play();
    EXPECT_GT(loudest(listen(.05f)), one * .9);
}

}
