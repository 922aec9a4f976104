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

// Identifies a device, and shows whether it still exists. Its buffers and sources are destroyed with it.
using DeviceRef = std::shared_ptr<const void>;

// A sample may outlive its device, and is decoded again for the next one.
class AlSample : public Sample {
public:
    AlSample(std::string bytes, float loopsFrom) : mBytes(std::move(bytes)), mLoopsFrom(loopsFrom) {}
    ~AlSample() override;

    float seconds() const override { return mSeconds; }
    ALuint bufferOn(const DeviceRef& device);   // 0 if it can't be decoded

private:
    std::string mBytes;
    float mLoopsFrom, mSeconds = 0;
    std::weak_ptr<const void> mDevice;   // the device that has the buffer
    ALuint mBuffer = 0;
};

// Occupies one of the device's sources until it ends.
class AlVoice : public Voice {
public:
    AlVoice(SoundBus bus, float volume, float busVolume, bool isBusPaused);
    ~AlVoice() override { AlVoice::stop(); }

    void start(const std::shared_ptr<AlSample>& sample, const DeviceRef& device, bool isLoop, float pitch);
    void start(std::unique_ptr<SoundFile> file);   // a stream
    void update();                                 // once a frame
    // Called when the device changes. Music and loops go on, other sounds end.
    void leave();
    void arrive(const DeviceRef& device);

    void pause() override { _setPaused(true, mIsBusPaused); }
    void resume() override { _setPaused(false, mIsBusPaused); }
    void stop() override;
    void setVolume(float volume) override;
    void setPitch(float speed) override;
    bool hasEnded() const override { return !mSource || (!_outlivesDevice() && _state() == AL_STOPPED); }
    // True for a sound that should have ended a second ago. This happens if the device stopped for a while,
    // perhaps because another program used it. The caller stops such sounds; otherwise they would now all
    // play at once.
    bool isLate() const { return !mIsPaused && !mIsBusPaused && Clock::seconds() > mEnd; }
    bool isPaused() const override { return mIsPaused && !hasEnded(); }
    double position() const override;

    SoundBus bus() const { return mBus; }
    void setBusVolume(float volume);
    void setBusPaused(bool isPaused) { _setPaused(mIsPaused, isPaused); }

private:
    ALint _state() const;
    // Streams and loops go on with the next device. The sound of a film doesn't, because it would no longer
    // fit the pictures.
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
    double mEnd = std::numeric_limits<double>::infinity();   // when the sound must have ended, by the clock
    std::shared_ptr<AlSample> mSample;
    std::unique_ptr<SoundFile> mFile;   // only for a stream
    std::array<ALuint, 8> mQueue{};     // four seconds, so that a long frame causes no gap
    std::vector<ALuint> mSpare;
};

}
