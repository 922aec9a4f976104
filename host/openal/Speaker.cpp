#include "host/Clock.h"
#include "host/Sound.h"
#include "host/SoundFile.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <algorithm>
#include <array>
#include <cstdio>

namespace Host {
namespace {

constexpr int kVoices = 64;

ALenum formatOf(const SoundFile& file) {
    return file.channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16;
}

void fill(ALuint buffer, const SoundFile& file, const std::vector<std::int16_t>& samples) {
    alBufferData(buffer, formatOf(file), samples.data(), ALsizei(samples.size() * sizeof samples[0]),
                 file.rate());
}

class AlSample : public Sample {
public:
    explicit AlSample(SoundFile& file) : mSeconds(file.seconds()) {
        alGenBuffers(1, &mBuffer);
        fill(mBuffer, file, file.readAll());
    }
    ~AlSample() override { alDeleteBuffers(1, &mBuffer); }

    float seconds() const override { return mSeconds; }
    ALuint buffer() const { return mBuffer; }

private:
    ALuint mBuffer = 0;
    float mSeconds;
};

// Holds one of the device's sources while it sounds, and gives it back when it ends.
class AlVoice : public Voice {
public:
    AlVoice(SoundBus bus, float volume, float busVolume, bool isBusPaused)
        : mBus(bus), mVolume(volume), mBusVolume(busVolume), mIsBusPaused(isBusPaused) {
        alGetError();
        alGenSources(1, &mSource);
        if (alGetError() != AL_NO_ERROR)
            mSource = 0;
    }
    ~AlVoice() override { AlVoice::stop(); }

    void pause() override { _setPaused(true, mIsBusPaused); }
    void resume() override { _setPaused(false, mIsBusPaused); }
    void setBusPaused(bool isPaused) { _setPaused(mIsPaused, isPaused); }

    void stop() override {
        if (!mSource)
            return;
        alSourceStop(mSource);
        alSourcei(mSource, AL_BUFFER, 0);
        alDeleteSources(1, &mSource);
        mSource = 0;
        if (mFile)
            alDeleteBuffers(ALsizei(mQueue.size()), mQueue.data());
        mFile.reset();
        mSample.reset();
    }

    void setVolume(float volume) override {
        mVolume = volume;
        _applyVolume();
    }
    void setBusVolume(float volume) {
        mBusVolume = volume;
        _applyVolume();
    }
    void setPitch(float speed) override {
        if (mSource)
            alSourcef(mSource, AL_PITCH, std::clamp(speed, .05f, 8.f));
    }

    bool hasEnded() const override { return !mSource || (_state() == AL_STOPPED && !mFile); }
    bool isPaused() const override { return mIsPaused && !hasEnded(); }
    SoundBus bus() const { return mBus; }

    void start(const std::shared_ptr<AlSample>& sample, bool isLoop, float pitch) {
        if (!mSource)
            return;
        mSample = sample;
        alSourcei(mSource, AL_BUFFER, ALint(sample->buffer()));
        alSourcei(mSource, AL_LOOPING, isLoop);
        mIsFresh = isLoop;
        setPitch(pitch);
        _begin();
    }

    void start(std::unique_ptr<SoundFile> file) {
        if (!mSource)
            return;
        mFile = std::move(file);
        alGenBuffers(ALsizei(mQueue.size()), mQueue.data());
        // Two pieces are enough to begin; the others follow, one a frame.
        mSpare.assign(mQueue.begin(), mQueue.end());
        _decode();
        _decode();
        mIsFresh = true;
        _begin();
    }

    void update() {
        // A loop begins in the midst of its sound: the mixer fades from silence to its volume.
        if (mIsFresh) {
            mIsFresh = false;
            _applyVolume();
        }
        if (!mSource || !mFile)
            return;
        ALint played = 0;
        alGetSourcei(mSource, AL_BUFFERS_PROCESSED, &played);
        for (; played > 0; --played) {
            ALuint buffer = 0;
            alSourceUnqueueBuffers(mSource, 1, &buffer);
            mSpare.push_back(buffer);
        }
        if (!mSpare.empty())
            _decode();
        if (_state() == AL_STOPPED && !mIsPaused && !mIsBusPaused)
            alSourcePlay(mSource);   // a long frame let it run dry
    }

private:
    ALint _state() const {
        ALint state = AL_STOPPED;
        alGetSourcei(mSource, AL_SOURCE_STATE, &state);
        return state;
    }

    void _begin() {
        _applyVolume();
        if (mIsBusPaused) {
            alSourcePlay(mSource);
            alSourcePause(mSource);
        } else {
            alSourcePlay(mSource);
        }
    }

    void _applyVolume() {
        if (mSource)
            alSourcef(mSource, AL_GAIN, mIsFresh ? 0 : std::clamp(mVolume * mBusVolume, 0.f, 1.f));
    }

    void _setPaused(bool isPaused, bool isBusPaused) {
        const bool was = mIsPaused || mIsBusPaused;
        mIsPaused = isPaused;
        mIsBusPaused = isBusPaused;
        const bool is = mIsPaused || mIsBusPaused;
        if (hasEnded() || was == is)
            return;
        if (is)
            alSourcePause(mSource);
        else
            alSourcePlay(mSource);
    }

    // Half a second more, from the beginning again where the file ends, so that the loop has no seam.
    void _decode() {
        const int frames = mFile->rate() / 2;
        std::vector<std::int16_t> samples = mFile->read(frames);
        while (int(samples.size()) < frames * mFile->channels()) {
            mFile->rewind();
            const std::vector<std::int16_t> more =
                mFile->read(frames - int(samples.size()) / mFile->channels());
            if (more.empty())
                break;
            samples.insert(samples.end(), more.begin(), more.end());
        }
        if (samples.empty())
            return;
        const ALuint buffer = mSpare.back();
        mSpare.pop_back();
        fill(buffer, *mFile, samples);
        alSourceQueueBuffers(mSource, 1, &buffer);
    }

    ALuint mSource = 0;
    SoundBus mBus;
    float mVolume, mBusVolume;
    bool mIsPaused = false, mIsBusPaused, mIsFresh = false;
    std::shared_ptr<AlSample> mSample;
    std::unique_ptr<SoundFile> mFile;   // of a stream
    std::array<ALuint, 8> mQueue{};     // four seconds: a long frame must not be heard
    std::vector<ALuint> mSpare;
};

// The device and its context. Everything else lives inside it, so this is made first and dies last.
class Device {
public:
    Device(ALCdevice* device, const ALCint* attributes) : mDevice(device) {
        mContext = alcCreateContext(device, attributes);
        alcMakeContextCurrent(mContext);
        alDistanceModel(AL_NONE);
    }
    ~Device() {
        alcMakeContextCurrent(nullptr);
        if (mContext)
            alcDestroyContext(mContext);
        alcCloseDevice(mDevice);
    }
    Device(const Device&) = delete;

    ALCdevice* handle() const { return mDevice; }

private:
    ALCdevice* mDevice;
    ALCcontext* mContext;
};

class AlSpeaker : public Loopback {
public:
    AlSpeaker(ALCdevice* device, const ALCint* attributes, LPALCRENDERSAMPLESSOFT render = nullptr)
        : mDevice(std::make_shared<Device>(device, attributes)), mRender(render) {
        mVolumes.fill(1);
    }
    ~AlSpeaker() override {
        for (const auto& voice : mVoices)
            voice->stop();
    }

    std::shared_ptr<Sample> load(std::string bytes) override {
        SoundFile file(std::move(bytes));
        if (!file)
            return nullptr;
        // A sample may outlive its speaker, but not the device.
        return {new AlSample(file), [device = mDevice](AlSample* sample) { delete sample; }};
    }

    std::shared_ptr<Voice> play(const std::shared_ptr<Sample>& sample, SoundBus bus, bool isLoop,
                                float volume, float pitch) override {
        const std::shared_ptr<AlVoice> voice = _voice(bus, volume);
        if (voice)
            voice->start(std::static_pointer_cast<AlSample>(sample), isLoop, pitch);
        return voice;
    }

    std::shared_ptr<Voice> playStream(std::string bytes, SoundBus bus, float volume) override {
        auto file = std::make_unique<SoundFile>(std::move(bytes));
        if (!*file)
            return nullptr;
        const std::shared_ptr<AlVoice> voice = _voice(bus, volume);
        if (voice)
            voice->start(std::move(file));
        return voice;
    }

    void setVolume(SoundBus bus, float volume) override {
        mVolumes[std::size_t(bus)] = volume;
        for (const auto& voice : mVoices)
            if (voice->bus() == bus)
                voice->setBusVolume(volume);
    }

    void setPaused(SoundBus bus, bool isPaused) override {
        mPaused[std::size_t(bus)] = isPaused;
        for (const auto& voice : mVoices)
            if (voice->bus() == bus)
                voice->setBusPaused(isPaused);
    }

    void update() override {
        std::erase_if(mVoices, [](const auto& voice) {
            const bool hasEnded = voice->hasEnded();
            if (hasEnded)
                voice->stop();
            return hasEnded;
        });
        for (const auto& voice : mVoices)
            voice->update();
    }

    std::vector<float> listen(float seconds) override {
        std::vector<float> heard(std::size_t(seconds * kRate) * 2);
        // In steps of a frame, as the game would.
        constexpr std::size_t kFrame = kRate / 60 * 2;
        for (std::size_t done = 0; done < heard.size();) {
            const std::size_t count = std::min(kFrame, heard.size() - done);
            mRender(mDevice->handle(), &heard[done], ALCsizei(count / 2));
            done += count;
            update();
        }
        return heard;
    }

private:
    std::shared_ptr<AlVoice> _voice(SoundBus bus, float volume) {
        update();
        if (mVoices.size() >= kVoices)
            return nullptr;
        mVoices.push_back(
            std::make_shared<AlVoice>(bus, volume, mVolumes[std::size_t(bus)], mPaused[std::size_t(bus)]));
        return mVoices.back();
    }

    std::shared_ptr<Device> mDevice;
    LPALCRENDERSAMPLESSOFT mRender;
    std::array<float, kSoundBuses> mVolumes;
    std::array<bool, kSoundBuses> mPaused{};
    std::vector<std::shared_ptr<AlVoice>> mVoices;
};

}

std::unique_ptr<Speaker> openSpeaker() {
    if (Clock::isStopped())
        return openSilence();
    ALCdevice* device = alcOpenDevice(nullptr);
    if (!device) {
        std::fputs("No sound device: the game is silent\n", stderr);
        return openSilence();
    }
    // A hundred pieces a second, so that a touch is heard at once.
    constexpr ALCint kAttributes[] = {ALC_REFRESH, 100, ALC_HRTF_SOFT, ALC_FALSE, 0};
    return std::make_unique<AlSpeaker>(device, kAttributes);
}

std::unique_ptr<Loopback> openLoopback() {
    const auto open = reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(
        alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    const auto render =
        reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    ALCdevice* device = open && render ? open(nullptr) : nullptr;
    if (!device)
        return nullptr;
    constexpr ALCint kAttributes[] = {ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FORMAT_CHANNELS_SOFT,
                                      ALC_STEREO_SOFT,      ALC_FREQUENCY,  Loopback::kRate,
                                      ALC_HRTF_SOFT,        ALC_FALSE,      0};
    return std::make_unique<AlSpeaker>(device, kAttributes, render);
}

}
