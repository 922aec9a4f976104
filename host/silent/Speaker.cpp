/*
 * Stands in for a real speaker by keeping time without playing anything. Loading a sound takes
 * only its length from the file, and a voice works out its position from that length, its pitch
 * and the clock of its bus. The speaker has one StopWatch for each bus and shares it with the
 * voices there, so pausing a bus halts them all. Nothing is counted in update(), because each
 * question is answered from the clock when it is asked.
 */
#include "host/Clock.h"
#include "host/Sound.h"
#include "host/SoundFile.h"

#include <array>
#include <cmath>

namespace Host {
namespace {

// Counts the seconds in which it wasn't paused.
class StopWatch {
public:
    double seconds() const { return mCounted + (mIsPaused ? 0 : Clock::seconds() - mSince); }
    bool isPaused() const { return mIsPaused; }
    // The time so far must be added up before `mIsPaused` changes. Started at 10 and paused at 13,
    // it has counted 3. Resumed at 20, it still has 3, and at 22 it gives 5.
    void setPaused(bool isPaused) {
        mCounted = seconds();
        mSince = Clock::seconds();
        mIsPaused = isPaused;
    }

private:
    double mCounted = 0, mSince = Clock::seconds();
    bool mIsPaused = false;
};

class SilentSample : public Sample {
public:
    SilentSample(float seconds, float loopsFrom) : mSeconds(seconds), mLoopsFrom(loopsFrom) {}
    float seconds() const override { return mSeconds; }
    float loopsFrom() const { return mLoopsFrom; }

private:
    float mSeconds, mLoopsFrom;
};

class SilentVoice : public Voice {
public:
    // `mBus` is declared before `mSince`, so it is already set when `mSince` reads it. The
    // parameter `bus` is empty by then.
    SilentVoice(float seconds, float loopsFrom, bool isLoop, float pitch, std::shared_ptr<StopWatch> bus)
        : mSeconds(seconds), mLoopsFrom(loopsFrom), mLeft(seconds), mIsLoop(isLoop), mPitch(pitch),
          mBus(std::move(bus)), mSince(mBus->seconds()) {}

    void pause() override {
        _advance();
        mIsPaused = true;
    }
    void resume() override {
        _advance();
        mIsPaused = false;
    }
    void stop() override {
        mLeft = 0;
        mIsLoop = false;
    }
    void setVolume(float) override {}
    void setPitch(float speed) override {
        _advance();
        mPitch = speed;
    }
    // A loop ends only through stop(), so `mLeft` can fall far below zero while it plays.
    bool hasEnded() const override { return !mIsLoop && mLeft <= _played(); }
    bool isPaused() const override { return mIsPaused && !hasEnded(); }
    // The first pass runs through the whole sound, and later ones start at `mLoopsFrom`. With 10
    // seconds that loop from 4, 17 played seconds give 4 + fmod(7, 6) = 5.
    double position() const override {
        const double place = mSeconds - mLeft + _played();
        return place < mSeconds ? place : mLoopsFrom + std::fmod(place - mSeconds, mSeconds - mLoopsFrom);
    }

private:
    // The seconds of the sound that were played since the last _advance().
    double _played() const { return mIsPaused ? 0 : (mBus->seconds() - mSince) * mPitch; }
    // Settles the time played so far under the old pitch and pause state, so it must run before
    // either changes. Three seconds at pitch 2 take 6 from `mLeft`.
    void _advance() {
        mLeft -= _played();
        mSince = mBus->seconds();
    }

    double mSeconds, mLoopsFrom, mLeft;
    bool mIsLoop, mIsPaused = false;
    double mPitch;
    std::shared_ptr<StopWatch> mBus;
    double mSince;
};

class SilentSpeaker : public Speaker {
public:
    SilentSpeaker() {
        for (auto& bus : mBuses)
            bus = std::make_shared<StopWatch>();
    }
    std::shared_ptr<Sample> load(std::string bytes, float loopsFrom) override {
        const SoundFile file(std::move(bytes));
        return file ? std::make_shared<SilentSample>(file.seconds(), loopsFrom) : nullptr;
    }
    // The sample must come from this class's load(), because the cast isn't checked, and it must
    // not be null.
    std::shared_ptr<Voice> play(const std::shared_ptr<Sample>& sample, SoundBus bus, bool isLoop, float,
                                float pitch) override {
        return std::make_shared<SilentVoice>(sample->seconds(),
                                             static_cast<const SilentSample&>(*sample).loopsFrom(), isLoop,
                                             pitch, mBuses[std::size_t(bus)]);
    }
    // A stream loops as a whole, from 0 and at normal pitch.
    std::shared_ptr<Voice> playStream(std::string bytes, SoundBus bus, float) override {
        const SoundFile file(std::move(bytes));
        return file ? std::make_shared<SilentVoice>(file.seconds(), 0, true, 1, mBuses[std::size_t(bus)])
                    : nullptr;
    }
    void setVolume(SoundBus, float) override {}
    void setPaused(SoundBus bus, bool isPaused) override { mBuses[std::size_t(bus)]->setPaused(isPaused); }
    void update() override {}

private:
    // Shared, so that a voice can outlive the speaker.
    std::array<std::shared_ptr<StopWatch>, kSoundBuses> mBuses;
};

}

std::unique_ptr<Speaker> openSilence() { return std::make_unique<SilentSpeaker>(); }

}
