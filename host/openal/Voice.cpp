/*
 * Plays sounds through OpenAL sources. A voice takes a source when it is constructed, start()
 * gives it either the one buffer of a sample or a queue of eight for a stream, and stop() gives
 * the source back. A stream needs update() to refill its queue. A source of 0 means that the voice
 * has none, and it then counts as ended. When the device changes, leave() must run while the old
 * one still exists, and arrive() once the new one is current.
 */
#include "host/openal/Voice.h"

#include <AL/alext.h>
#include <algorithm>

namespace Host {
namespace {

constexpr float kSlowest = .05f;   // the lowest pitch; 1 is as recorded

void fill(ALuint buffer, const SoundFile& file, const std::vector<std::int16_t>& samples) {
    alBufferData(buffer, file.channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 ALsizei(samples.size() * sizeof samples[0]), file.rate());
}

}

ALuint AlSample::bufferOn(const DeviceRef& device) {
    // If the sample's device is gone, lock() gives null and the sample is decoded again. If that
    // fails, mDevice stays as it was, so the next call tries again.
    if (mDevice.lock() == device)
        return mBuffer;
    SoundFile file(mBytes);
    if (!file)
        return 0;
    mSeconds = file.seconds();
    mDevice = device;
    alGenBuffers(1, &mBuffer);
    const std::vector<std::int16_t> samples = file.readAll();
    fill(mBuffer, file, samples);
    // Loop points count frames, not single samples: 1.5 s at 44100 Hz is frame 66150, and 264600
    // stereo samples end at frame 132300. With a start of 0 or past the end, none are set.
    const ALint loop[] = {ALint(mLoopsFrom * float(file.rate())), ALint(samples.size()) / file.channels()};
    if (loop[0] > 0 && loop[0] < loop[1])
        alBufferiv(mBuffer, AL_LOOP_POINTS_SOFT, loop);
    return mBuffer;
}

AlSample::~AlSample() {
    // Buffer numbers belong to a device, so once it is gone, this number could name a buffer of
    // the next one.
    if (!mDevice.expired())
        alDeleteBuffers(1, &mBuffer);
}

AlVoice::AlVoice(SoundBus bus, float volume, float busVolume, bool isBusPaused)
    : mBus(bus), mVolume(volume), mBusVolume(busVolume), mIsBusPaused(isBusPaused) {
    _takeSource();
}

void AlVoice::_takeSource() {
    // Clears any earlier error, so that the check below sees only that of alGenSources().
    alGetError();
    alGenSources(1, &mSource);
    if (alGetError() != AL_NO_ERROR)
        mSource = 0;
}

void AlVoice::start(const std::shared_ptr<AlSample>& sample, const DeviceRef& device, bool isLoop,
                    float pitch) {
    if (!mSource)
        return;
    mSample = sample;
    alSourcei(mSource, AL_BUFFER, ALint(sample->bufferOn(device)));
    alSourcei(mSource, AL_LOOPING, isLoop);
    mIsFresh = mIsLoop = isLoop;
    setPitch(pitch);
    _begin();
}

void AlVoice::start(std::unique_ptr<SoundFile> file) {
    if (!mSource)
        return;
    mFile = std::move(file);
    alGenBuffers(ALsizei(mQueue.size()), mQueue.data());
    // Two pieces of half a second are enough to start. update() adds the others, one per frame.
    mSpare.assign(mQueue.begin(), mQueue.end());
    _decode();
    _decode();
    mIsFresh = true;
    _begin();
}

// The volume comes first, so that a fresh voice is silent from its first sample. Pausing does
// nothing to a source that hasn't started, so even a paused voice is played before it is paused.
void AlVoice::_begin() {
    _applyVolume();
    alSourcePlay(mSource);
    if (mIsPaused || mIsBusPaused)
        alSourcePause(mSource);
}

void AlVoice::leave() {
    if (_outlivesDevice())
        _release();
    else
        stop();
}

void AlVoice::arrive(const DeviceRef& device) {
    if (!mFile && !mSample)
        return;
    _takeSource();
    // A stream goes on from where its file was last read, while a loop starts again from its
    // beginning.
    if (mFile)
        start(std::move(mFile));
    else
        start(mSample, device, mIsLoop, mPitch);
}

void AlVoice::stop() {
    // Must come before the resets, because _release() deletes the queue's buffers only if mFile is
    // set.
    _release();
    mFile.reset();
    mSample.reset();
}

void AlVoice::_release() {
    if (!mSource)
        return;
    alSourceStop(mSource);
    // A buffer can't be deleted while a source holds it, so the source lets go first.
    alSourcei(mSource, AL_BUFFER, 0);
    alDeleteSources(1, &mSource);
    mSource = 0;
    if (mFile)
        alDeleteBuffers(ALsizei(mQueue.size()), mQueue.data());
}

void AlVoice::update() {
    // A loop may start with a loud sample, which would click. So it starts silent, and the mixer fades it in.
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
        alSourcePlay(mSource);   // the queue ran empty during a long frame
}

// Queues the next half second of a stream. At the end of the file, it goes on from the beginning, so that the
// loop has no gap.
void AlVoice::_decode() {
    const int frames = mFile->rate() / 2;
    std::vector<std::int16_t> samples = mFile->read(frames);
    // At 48000 Hz in stereo, a piece has 24000 frames, or 48000 samples. If the file ends after
    // 10000 samples, the other 19000 frames come from its beginning. A very short file goes round
    // several times, and an empty one ends the loop.
    while (int(samples.size()) < frames * mFile->channels()) {
        mFile->rewind();
        const std::vector<std::int16_t> more = mFile->read(frames - int(samples.size()) / mFile->channels());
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

void AlVoice::setVolume(float volume) {
    mVolume = volume;
    _applyVolume();
}

void AlVoice::setBusVolume(float volume) {
    mBusVolume = volume;
    _applyVolume();
}

void AlVoice::_applyVolume() {
    if (mSource)
        alSourcef(mSource, AL_GAIN, mIsFresh ? 0 : std::clamp(mVolume * mBusVolume, 0.f, 1.f));
}

void AlVoice::setPitch(float speed) {
    mPitch = speed;
    if (mSource)
        alSourcef(mSource, AL_PITCH, std::clamp(speed, kSlowest, 8.f));
    _expectEnd();
}

void AlVoice::_expectEnd() {
    constexpr double kPatience = 1;   // seconds
    // A sound of 3 s at pitch 0.5 is expected to end 3 / 0.5 + 1 = 7 s from now. A new pitch or a
    // resume counts the whole length again. Streams and loops keep an infinite end.
    if (mSample && !mIsLoop)
        mEnd = Clock::seconds() + mSample->seconds() / std::max(mPitch, kSlowest) + kPatience;
}

void AlVoice::_setPaused(bool isPaused, bool isBusPaused) {
    const bool was = mIsPaused || mIsBusPaused;
    mIsPaused = isPaused;
    mIsBusPaused = isBusPaused;
    const bool is = mIsPaused || mIsBusPaused;
    // The source changes only when the two flags together do, so a voice paused by both needs both
    // cleared. An ended sound returns here, because alSourcePlay() would start it again.
    if (hasEnded() || was == is)
        return;
    if (is)
        return alSourcePause(mSource);
    alSourcePlay(mSource);
    _expectEnd();
}

double AlVoice::position() const {
    static const auto get = reinterpret_cast<LPALGETSOURCEDVSOFT>(alGetProcAddress("alGetSourcedvSOFT"));
    ALdouble place[2] = {};   // the mixer's position, and the time until it is heard
    if (mSource && get)
        get(mSource, AL_SEC_OFFSET_LATENCY_SOFT, place);
    return place[0] - place[1];
}

ALint AlVoice::_state() const {
    ALint state = AL_STOPPED;
    alGetSourcei(mSource, AL_SOURCE_STATE, &state);
    return state;
}

}
