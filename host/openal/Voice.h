#pragma once

#include "host/Clock.h"
#include "host/Sound.h"
#include "host/SoundFile.h"

#include <AL/al.h>
#include <array>
#include <limits>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Host {

// Only compared, and watched while it lives: all that lies in a device goes with it.
using DeviceRef = std::shared_ptr<const void>;

// It may outlive its device, and is decoded anew for the next one.
class AlSample : public Sample {
public:
    AlSample(std::string bytes, float loopsFrom) : mBytes(std::move(bytes)), mLoopsFrom(loopsFrom) {}
    ~AlSample() override;

    float seconds() const override { return mSeconds; }
    ALuint bufferOn(const DeviceRef& device);   // 0 when it is no sound

private:
    std::string mBytes;
    float mLoopsFrom, mSeconds = 0;
    std::weak_ptr<const void> mDevice;   // where the buffer is
    ALuint mBuffer = 0;
};

// Holds one of the device's sources while it sounds, and gives it back when it ends.
class AlVoice : public Voice {
public:
    AlVoice(SoundBus bus, float volume, float busVolume, bool isBusPaused);
    ~AlVoice() override { AlVoice::stop(); }

    void start(const std::shared_ptr<AlSample>& sample, const DeviceRef& device, bool isLoop, float pitch);
    void start(std::unique_ptr<SoundFile> file);   // a stream
    void update();                                 // once a frame
    // From one device to the next: music and loops go on, the rest is over.
    void leave();
    void arrive(const DeviceRef& device);

    void pause() override { _setPaused(true, mIsBusPaused); }
    void resume() override { _setPaused(false, mIsBusPaused); }
    void stop() override;
    void setVolume(float volume) override;
    void setPitch(float speed) override;
    bool hasEnded() const override { return !mSource || (!_outlivesDevice() && _state() == AL_STOPPED); }
    // True for a sound that should have ended a second ago. Its device has stood still, perhaps because
    // another program had taken it, and would now play all such sounds at once.
    bool isLate() const { return !mIsPaused && !mIsBusPaused && Clock::seconds() > mEnd; }
    bool isPaused() const override { return mIsPaused && !hasEnded(); }
    double position() const override;

    SoundBus bus() const { return mBus; }
    void setBusVolume(float volume);
    void setBusPaused(bool isPaused) { _setPaused(mIsPaused, isPaused); }

private:
    ALint _state() const;
    // A film goes on without its sound, which would no longer fit.
    bool _outlivesDevice() const { return mFile || (mIsLoop && mBus != SoundBus::Films); }
    void _takeSource();
    void _release();
    void _begin();
    void _expectEnd();
    void _applyVolume();
    void _setPaused(bool isPaused, bool isBusPaused);
    void _decode();

    ALuint mSource = 0;
    SoundBus mBus;
    float mVolume, mBusVolume, mPitch = 1;
    bool mIsLoop = false;
    bool mIsPaused = false, mIsBusPaused, mIsFresh = false;
    double mEnd = std::numeric_limits<double>::infinity();   // by the clock, at the latest; none for a loop
    std::shared_ptr<AlSample> mSample;
    std::unique_ptr<SoundFile> mFile;   // of a stream
    std::array<ALuint, 8> mQueue{};     // four seconds: a long frame must not be heard
    std::vector<ALuint> mSpare;
};

}
