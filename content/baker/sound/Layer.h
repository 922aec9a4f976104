#pragma once

#include "content/baker/sound/Quality.h"
#include "content/baker/sound/Words.h"

#include <optional>

namespace Baker {

using Signal = std::vector<float>;

double fromDecibels(double decibels);

// A sound to which others are added. A loop is a ring: sounds that go past its end continue at its start.
class Tape {
public:
    Tape() = default;   // becomes longer when a sound goes past its end
    explicit Tape(double loopSeconds);

    void mix(const Signal& sound, double at, double volume = 1);
    bool isRing() const { return mIsRing; }
    double seconds() const { return double(signal.size()) / kRate; }

    Signal signal;

private:
    bool mIsRing = false;
};

// What an instrument plays.
struct Note {
    double frequency = 0;   // 0: a hit
    double seconds = 0;     // how long the note is held
    double decibels = 0;    // volume; soft notes also have fewer high frequencies
};

// A line of a recipe: a tone, noise or drops. It sounds once, or many times at random moments.
class Layer {
public:
    explicit Layer(const Line& line);

    void play(Tape& tape, double at, const Note& note, Chance& chance) const;

private:
    enum Kind { Tone, Noise, Drop };
    struct Part {
        double ratio, level, ring;
    };
    struct Envelope {
        double rise, hold, fall;
        double end() const { return rise + hold + fall; }
        double at(double time) const;
    };

    Signal _event(const Note& note, Chance& chance) const;
    Signal _endless(std::size_t length, Chance& chance) const;
    Signal _drop(double frequency, const Note& note, Chance& chance) const;
    Signal _tone(std::size_t length, double frequency, const std::vector<Part>& parts, const Note& note,
                 Chance& chance) const;
    Signal _noise(std::size_t length, Chance& chance) const;
    void _filter(Signal& signal, const Note& note, Chance& chance, int rounds) const;
    std::vector<Part> _partsFor(double frequency, const Note& note) const;
    double _draw(const std::optional<Value>& value, double missing, const Note& note, Chance& chance) const;

    Kind mKind;
    std::vector<Part> mParts;
    bool mIsSaw = false, mIsHeld = false, mIsShaped = false;
    double mVibratoRate = 0, mVibratoDepth = 0, mTremoloRate = 0, mTremoloDepth = 0;
    double mDrive = 0, mMute = 0, mQ = .7;
    std::optional<Value> mFrequency, mBend, mAt, mGain, mRise, mHold, mFall, mRate, mFor, mUpwards, mRing;
    std::optional<Value> mLowPass, mBandPass, mHighPass;
};

}
