#include "host/Clock.h"
#include "host/openal/Voice.h"

#include <AL/alc.h>
#include <AL/alext.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <future>
#include <string>
#include <string_view>
#include <thread>
#include <utility>

namespace Host {
namespace {

constexpr int kVoices = 64;

// Moves the sound to headphones that are connected while the game runs, as in other programs. The sound
// library reads this setting from a file, and the variable with the file's name must be set before any thread
// starts.
[[maybe_unused]] const int sSettings = [] {
    constexpr std::string_view kText = "[pulse]\nallow-moves = true\n";
    const int file = memfd_create("alsoft.conf", MFD_CLOEXEC);
    if (write(file, kText.data(), kText.size()) == ssize_t(kText.size()))
        setenv("ALSOFT_CONF", ("/proc/self/fd/" + std::to_string(file)).c_str(), 0);
    return file;
}();

// The device and its context. All buffers and sources belong to it, so it is created first and destroyed
// last.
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

// Opens the player's device on a thread of its own. If the sound server hangs, that thread stays behind, and
// the game goes on without it.
std::future<ALCdevice*> openDevice() {
    std::promise<ALCdevice*> device;
    std::future<ALCdevice*> result = device.get_future();
    std::thread([device = std::move(device)]() mutable {
        device.set_value(alcOpenDevice(nullptr));
    }).detach();
    return result;
}

bool isReady(const std::future<ALCdevice*>& device, std::chrono::seconds patience = {}) {
    return device.valid() && device.wait_for(patience) == std::future_status::ready;
}

ALCdevice* openLoopbackDevice() {
    const auto open = reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(
        alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    return open ? open(nullptr) : nullptr;
}

class AlSpeaker : public Loopback {
public:
    AlSpeaker(ALCdevice* device, const ALCint* attributes, LPALCRENDERSAMPLESSOFT render = nullptr)
        : mAttributes(attributes), mDevice(std::make_shared<Device>(device, attributes)), mRender(render) {
        mVolumes.fill(1);
    }
    ~AlSpeaker() override {
        for (const auto& voice : mVoices)
            voice->stop();
        if (ALCdevice* unused = isReady(mNextDevice) ? mNextDevice.get() : nullptr)
            alcCloseDevice(unused);
    }

    std::shared_ptr<Sample> load(std::string bytes, float loopsFrom) override {
        auto sample = std::make_shared<AlSample>(std::move(bytes), loopsFrom);
        return sample->bufferOn(mDevice) ? sample : nullptr;
    }

    std::shared_ptr<Voice> play(const std::shared_ptr<Sample>& sample, SoundBus bus, bool isLoop,
                                float volume, float pitch) override {
        const std::shared_ptr<AlVoice> voice = _voice(bus, volume);
        if (voice)
            voice->start(std::static_pointer_cast<AlSample>(sample), mDevice, isLoop, pitch);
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
        const bool hasDevice = _hasDevice();
        // Also while there is no device. Otherwise sounds that have ended would take up all voices, and the
        // music couldn't start.
        std::erase_if(mVoices, [](const auto& voice) {
            const bool isOver = voice->hasEnded() || voice->isLate();
            if (isOver)
                voice->stop();
            return isOver;
        });
        if (!hasDevice)
            return;
        for (const auto& voice : mVoices)
            voice->update();
    }

    std::vector<float> listen(float seconds) override {
        std::vector<float> heard(std::size_t(seconds * kRate) * 2);
        // Updates the voices once per frame of 1/60 s, like the game.
        constexpr std::size_t kFrame = kRate / 60 * 2;
        for (std::size_t done = 0; done < heard.size();) {
            const std::size_t count = std::min(kFrame, heard.size() - done);
            mRender(mDevice->handle(), &heard[done], ALCsizei(count / 2));
            done += count;
            update();
        }
        return heard;
    }

    void changeDevice() override { _moveTo(openLoopbackDevice()); }

private:
    // The device may vanish, because headphones are pulled out or the sound server starts again. Opening the
    // next one takes a while, so another thread does it.
    bool _hasDevice() {
        using namespace std::chrono;
        constexpr seconds kBetweenLooks(2);
        ALCint isConnected = ALC_TRUE;
        alcGetIntegerv(mDevice->handle(), ALC_CONNECTED, 1, &isConnected);
        if (isConnected)
            return true;
        if (mNextDevice.valid()) {
            if (!isReady(mNextDevice))
                return false;
            if (ALCdevice* next = mNextDevice.get())
                _moveTo(next);
        } else if (const auto now = steady_clock::now(); now >= mNextLook) {
            mNextLook = now + kBetweenLooks;
            mNextDevice = openDevice();
        }
        return false;
    }

    void _moveTo(ALCdevice* device) {
        for (const auto& voice : mVoices)
            voice->leave();
        mDevice.reset();   // first, because its destructor clears the current context
        mDevice = std::make_shared<Device>(device, mAttributes);
        for (const auto& voice : mVoices)
            voice->arrive(mDevice);
    }

    std::shared_ptr<AlVoice> _voice(SoundBus bus, float volume) {
        update();
        if (mVoices.size() >= kVoices)
            return nullptr;
        mVoices.push_back(
            std::make_shared<AlVoice>(bus, volume, mVolumes[std::size_t(bus)], mPaused[std::size_t(bus)]));
        return mVoices.back();
    }

    const ALCint* mAttributes;
    std::shared_ptr<Device> mDevice;
    std::future<ALCdevice*> mNextDevice;   // being opened, after the current one has vanished
    std::chrono::steady_clock::time_point mNextLook;
    LPALCRENDERSAMPLESSOFT mRender;
    std::array<float, kSoundBuses> mVolumes;
    std::array<bool, kSoundBuses> mPaused{};
    std::vector<std::shared_ptr<AlVoice>> mVoices;
};

}

std::unique_ptr<Speaker> openSpeaker() {
    if (Clock::isStopped())
        return openSilence();
    constexpr std::chrono::seconds kPatience(3);
    std::future<ALCdevice*> opening = openDevice();
    ALCdevice* device = isReady(opening, kPatience) ? opening.get() : nullptr;
    if (!device) {
        std::fputs("There is no sound device, so the game is silent\n", stderr);
        return openSilence();
    }
    // 100 updates per second, so that the sound of a touch comes at once.
    static constexpr ALCint kAttributes[] = {ALC_REFRESH, 100, ALC_HRTF_SOFT, ALC_FALSE, 0};
    return std::make_unique<AlSpeaker>(device, kAttributes);
}

std::unique_ptr<Loopback> openLoopback() {
    const auto render =
        reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    ALCdevice* device = render ? openLoopbackDevice() : nullptr;
    if (!device)
        return nullptr;
    static constexpr ALCint kAttributes[] = {ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FORMAT_CHANNELS_SOFT,
                                             ALC_STEREO_SOFT,      ALC_FREQUENCY,  Loopback::kRate,
                                             ALC_HRTF_SOFT,        ALC_FALSE,      0};
    return std::make_unique<AlSpeaker>(device, kAttributes, render);
}

}
