/*
 * Gives the game a loopback in place of its speaker and stores what it plays. writeTo() begins a
 * file with a header for no sound, each listen() appends samples, and closing writes the header
 * again with the real length.
 */
#include "tests/driver/Ear.h"

#include "engine/sound/SoundManager.h"
#include "game/flow/StartSteps.h"
#include "tests/driver/Player.h"

#include <cstdint>
#include <memory>

Ear::Ear() {
    // Must come before init() below, or the game's own speaker would take the place of the
    // loopback.
    Fluvo::StartSteps::runAll();   // one of these steps opens the game's own speaker
    std::unique_ptr<Host::Loopback> speaker = Host::openLoopback();
    // Taken now, because the ownership moves to the sound manager.
    mSpeaker = speaker.get();
    if (!mSpeaker)
        throw Failure("this machine can't record the game's sound");
    Tessaro::SoundManager::getInstancePtr()->init("/Fluvo/Audio/sounds.xml", std::move(speaker));
}

Ear::~Ear() { _close(); }

void Ear::writeTo(const std::string& path) {
    _close();
    if (path.empty())
        return;
    mFile.open(path, std::ios::binary);
    if (!mFile)
        throw Failure("can't write " + path);
    mSeconds = mFrames = 0;
    _writeHeader();
}

void Ear::_close() {
    if (!mFile.is_open())
        return;
    mFile.seekp(0);
    _writeHeader();   // now with the length
    mFile.close();
}

void Ear::listen(double seconds) {
    mSeconds += seconds;
    // Counts from the start of the recording, so a block that came out short is made up for by the
    // next one.
    const double due = mSeconds - double(mFrames) / Host::Loopback::kRate;
    const std::vector<float> heard = mSpeaker->listen(float(due));
    if (mFile.is_open())
        mFile.write(reinterpret_cast<const char*>(heard.data()),
                    std::streamsize(heard.size() * sizeof heard[0]));
    mFrames += std::uint32_t(heard.size() / 2);
}

void Ear::_writeHeader() {
    constexpr std::uint32_t kFrame = 2 * sizeof(float);
    const struct {
        char riff[4] = {'R', 'I', 'F', 'F'};
        std::uint32_t rest;
        char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
        std::uint32_t formatSize = 16;
        std::uint16_t floats = 3, channels = 2;
        std::uint32_t rate = Host::Loopback::kRate, bytesPerSecond = Host::Loopback::kRate * kFrame;
        std::uint16_t bytesPerFrame = kFrame, bits = 8 * sizeof(float);
        char data[4] = {'d', 'a', 't', 'a'};
        std::uint32_t size;
    } header{.rest = 36 + mFrames * kFrame, .size = mFrames * kFrame};
    // The 36 above is this size without the first 8 bytes, which a RIFF length doesn't include.
    static_assert(sizeof header == 44);
    mFile.write(reinterpret_cast<const char*>(&header), sizeof header);
}
