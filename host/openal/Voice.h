#pragma once

#include "host/Sound.h"
#include "host/SoundFile.h"

#include <AL/al.h>
#include <array>
#include <memory>
#include <vector>

namespace Host {

class AlSample : public Sample {
public:
    AlSample(SoundFile& file, float loopsFrom);
    ~AlSample() override;

    float seconds() const override { return mSeconds; }
    ALuint buffer() const { return mBuffer; }

private:
    ALuint mBuffer = 0;
    float mSeconds;
};

// Holds one of the device's sources while it sounds, and gives it back when it ends.
class AlVoice : public Voice {
public:
    AlVoice(SoundBus bus, float volume, float busVolume, bool isBusPaused);
    ~AlVoice() override { AlVoice::stop(); }

    void start(const std::shared_ptr<AlSample>& sample, bool isLoop, float pitch);
    void start(std::unique_ptr<SoundFile> file);   // a stream
    void update();                                 // once a frame

    void pause() override { _setPaused(true, mIsBusPaused); }
    void resume() override { _setPaused(false, mIsBusPaused); }
    void stop() override;
    void setVolume(float volume) override;
    void setPitch(float speed) override;
    bool hasEnded() const override { return !mSource || (_state() == AL_STOPPED && !mFile); }
    bool isPaused() const override { return mIsPaused && !hasEnded(); }
    double position() const override;

    SoundBus bus() const { return mBus; }
    void setBusVolume(float volume);
    void setBusPaused(bool isPaused) { _setPaused(mIsPaused, isPaused); }

private:
    ALint _state() const;
    void _begin();
    void _applyVolume();
    void _setPaused(bool isPaused, bool isBusPaused);
    void _decode();

    ALuint mSource = 0;
    SoundBus mBus;
    float mVolume, mBusVolume;
    bool mIsPaused = false, mIsBusPaused, mIsFresh = false;
    std::shared_ptr<AlSample> mSample;
    std::unique_ptr<SoundFile> mFile;   // of a stream
    std::array<ALuint, 8> mQueue{};     // four seconds: a long frame must not be heard
    std::vector<ALuint> mSpare;
};

}
