/*
 * Turns lines of recipes into samples. A Layer reads its options once, when it is built, and
 * play() can then be called for many notes: it makes each sound from a tone, noise or a bubble and
 * mixes it into a Tape. On a ring tape, a layer with neither an envelope nor a rate fills the
 * whole loop instead. Random values come from the caller's Chance in the order of the calls, so
 * moving one draw can change the sounds that follow.
 */
#include "content/baker/sound/Layer.h"
#include "content/baker/Number.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numbers>
#include <stdexcept>

namespace Baker {

namespace {

constexpr double kPi = std::numbers::pi;

// The sine of a phase, in turns. Uses a table, because a tone needs millions of values.
double sine(double turns) {
    constexpr int kSize = 8192;
    static const auto kTable = [] {
        std::array<float, kSize + 1> table{};
        for (int i = 0; i <= kSize; ++i)
            table[i] = float(std::sin(2 * kPi * i / kSize));
        return table;
    }();
    // floor() also wraps negative turns into the range from 0 to 1. 1.25 turns become place 2048,
    // a quarter of the table, where the sine is 1. The table's extra entry lets the last interval
    // read index + 1.
    const double place = (turns - std::floor(turns)) * kSize;
    const int index = int(place);
    return kTable[index] + (kTable[index + 1] - kTable[index]) * (place - index);
}

// A state-variable filter. Its three outputs share one state.
class Filter {
public:
    enum Way { Low, Band, High };

    // Leaves the state alone, so the frequency can move while sound runs through. The tangent
    // grows without limit towards half the sample rate, hence the cap just below it.
    void tune(double frequency, double q) {
        const double g = std::tan(kPi * std::min(frequency, .49 * kRate) / kRate);
        mG = g;
        mK = 1 / q;
        mC = 1 / (1 + g * (g + mK));
    }
    // Advances the state by one sample, so samples must pass through in order. Scaling the band by
    // mK keeps its peak at 1 for every q.
    double next(double x, Way way) {
        const double v = x - mS2, band = mC * (mS1 + mG * v), low = mS2 + mG * band;
        mS1 = 2 * band - mS1;
        mS2 = 2 * low - mS2;
        return way == Low ? low : way == Band ? mK * band : x - mK * band - low;
    }

private:
    double mG = 0, mK = 0, mC = 0, mS1 = 0, mS2 = 0;
};

std::pair<double, double> readPair(const Line& line, const std::string& key) {
    const std::vector<std::string> pieces = split(line.text(key), ':');
    if (pieces.empty())
        return {0, 0};
    if (pieces.size() != 2)
        throw std::runtime_error(key + " needs two numbers, a:b");
    return {readNumber(pieces[0]), readNumber(pieces[1])};
}

}

double fromDecibels(double decibels) { return std::pow(10, decibels / 20); }

namespace {

std::size_t samplesOf(double seconds) {
    constexpr double kLongest = 3600;
    // Written as a negation so that NaN is refused too, as well as negative times.
    if (!(seconds >= 0 && seconds <= kLongest))
        throw std::runtime_error("a sound at, or of, " + std::to_string(seconds) + " seconds");
    return std::size_t(std::lround(seconds * kRate));
}

}

// mix() takes places modulo the length, so a ring must not be empty.
Tape::Tape(double loopSeconds) : signal(samplesOf(loopSeconds)), mIsRing(true) {
    if (signal.empty())
        throw std::runtime_error("a loop without length");
}

void Tape::mix(const Signal& sound, double at, double volume) {
    std::size_t place = samplesOf(at);
    // A plain tape grows before anything is added. In a ring of 4 seconds, a sound of 1 second at
    // 3.5 puts its second half at the start.
    if (!mIsRing && signal.size() < place + sound.size())
        signal.resize(place + sound.size());
    for (float sample : sound) {
        signal[mIsRing ? place % signal.size() : place] += float(sample * volume);
        ++place;
    }
}

double Layer::Envelope::at(double time) const {
    if (time < rise)
        return std::pow(std::sin(kPi * time / (2 * rise)), 2);
    if (time < rise + hold)
        return 1;
    // exp(-6.91) is about .001, or -60 dB. Subtracting that and dividing by .999 makes the fall
    // run from 1 to about 0, so a sound ends without a step. With a fall of 0 the test fails and
    // nothing is divided by it.
    const double u = time - rise - hold;
    return u < fall ? (std::exp(-6.91 * u / fall) - .001) / .999 : 0;
}

Layer::Layer(const Line& line) {
    const std::string& kind = line.words.at(0);
    if (kind == "tone")
        mKind = Tone;
    else if (kind == "noise")
        mKind = Noise;
    else if (kind == "drop")
        mKind = Drop;
    else
        throw std::runtime_error("unknown layer " + kind);

    // The rows refer to the members, so emplace() below fills them directly. An option that is
    // neither here nor among the names in the loop is an error.
    const struct {
        const char* key;
        std::optional<Value>& value;
    } kValues[] = {{"f", mFrequency}, {"bend", mBend},    {"at", mAt},     {"gain", mGain},
                   {"a", mRise},      {"h", mHold},       {"d", mFall},    {"rate", mRate},
                   {"for", mFor},     {"rise", mUpwards}, {"ring", mRing}, {"lp", mLowPass},
                   {"bp", mBandPass}, {"hp", mHighPass}};
    // "note" isn't a number: it stands for the length of the note, so the loop skips it and
    // _event() works out the hold.
    mIsHeld = line.text("h") == "note";
    mIsShaped = line.has("h") || line.has("d");
    for (const auto& [key, text] : line.options) {
        if (key == "h" && mIsHeld)
            continue;
        const auto known = std::find_if(std::begin(kValues), std::end(kValues),
                                        [&key = key](const auto& row) { return key == row.key; });
        if (known != std::end(kValues))
            known->value.emplace(text);
        else if (key != "parts" && key != "wave" && key != "vib" && key != "trem" && key != "drive" &&
                 key != "mute" && key != "q")
            throw std::runtime_error("unknown option " + key);
    }
    std::tie(mVibratoRate, mVibratoDepth) = readPair(line, "vib");
    std::tie(mTremoloRate, mTremoloDepth) = readPair(line, "trem");
    mDrive = line.number("drive", 0);
    mMute = line.number("mute", 0);
    mQ = line.number("q", .7);
    mIsSaw = line.text("wave") == "saw";
    // A part is ratio:level or ratio:level:ring. "2:.5:.3" sounds an octave higher at half the
    // level and falls in .3 of the time. With no parts and no saw, a tone is a single sine.
    for (const std::string& part : split(line.text("parts"), ',')) {
        const std::vector<std::string> numbers = split(part, ':');
        mParts.push_back({readNumber(numbers.at(0)), readNumber(numbers.at(1)),
                          numbers.size() > 2 ? readNumber(numbers[2]) : 1});
    }
    if (mParts.empty() && !mIsSaw)
        mParts.push_back({1, 1, 1});
}

void Layer::play(Tape& tape, double at, const Note& note, Chance& chance) const {
    if (tape.isRing() && !mIsShaped && !mRate) {
        tape.mix(_endless(tape.signal.size(), chance), 0);
        return;
    }
    at += _draw(mAt, 0, note, chance);
    if (!mRate) {
        tape.mix(_event(note, chance), at);
        return;
    }
    // Time is divided into slots of 1/rate seconds. Each slot has one event, at a random moment.
    const double total = mFor ? _draw(mFor, 0, note, chance) : tape.seconds();
    // The total is fixed before the first event, because on a plain tape each event can make the
    // tape longer. The rate is read again at each slot's start, so it can change over time.
    const Curve rate = mRate->draw(chance, note.frequency);
    // Rounding can leave the sum of slots a hair below the total: ten slots of .1 add up to just
    // under 1. The margin prevents an eleventh.
    for (double slot = 0; slot < total - 1e-9;) {
        const double length = 1 / rate.at(slot);
        // The last slot may reach past the total. Its event is dropped if its moment does too, so
        // a partial slot isn't always filled.
        const double place = slot + chance.between(0, length);
        if (place < total)
            tape.mix(_event(note, chance), at + place);
        slot += length;
    }
}

double Layer::_draw(const std::optional<Value>& value, double missing, const Note& note,
                    Chance& chance) const {
    return value ? value->draw(chance, note.frequency).at(0) : missing;
}

std::vector<Layer::Part> Layer::_partsFor(double frequency, const Note& note) const {
    std::vector<Part> parts = mParts;
    // Harmonic n has level 1/n. At 440 Hz the last is the 27th, at 11880 Hz.
    for (int n = 1; mIsSaw && n * frequency < 12000; ++n)
        parts.push_back({double(n), 1.0 / n, 1});
    std::erase_if(parts, [&](const Part& part) { return part.ratio * frequency > .45 * kRate; });
    // Overtones get half of the note's decibels on top of the volume that _event() applies to
    // everything: at -8, they lose 4 more than the first part.
    const double darker = fromDecibels(note.decibels / 2);
    for (std::size_t i = 1; i < parts.size(); ++i)
        parts[i].level *= darker;
    return parts;
}

Signal Layer::_event(const Note& note, Chance& chance) const {
    const double frequency = _draw(mFrequency, note.frequency, note, chance);
    const double volume = fromDecibels(_draw(mGain, 0, note, chance) + note.decibels);
    Signal sum;
    if (mKind == Drop) {
        sum = _drop(frequency, note, chance);
    } else {
        Envelope envelope{_draw(mRise, .002, note, chance), 0, _draw(mFall, .1, note, chance)};
        // The rise counts as part of a held note, so the fall begins when the note ends: .5
        // seconds with a rise of .1 leave a hold of .4. A note shorter than its rise has no hold.
        envelope.hold = mIsHeld ? std::max(0.0, note.seconds - envelope.rise) : _draw(mHold, 0, note, chance);
        if (mKind == Tone && !mFrequency && !mIsHeld)
            envelope.fall *= std::sqrt(440 / frequency);   // low notes ring longer, as on a xylophone

        // Parts that ring equally long share their filters and their envelope.
        std::map<double, std::vector<Part>> choirs;
        // Noise has no parts, so it gets one empty choir with ring 1, and the loop below runs once
        // for it.
        if (mKind == Tone)
            for (const Part& part : _partsFor(frequency, note))
                choirs[part.ring].push_back(part);
        else
            choirs[1];
        for (const auto& [ring, parts] : choirs) {
            Envelope own = envelope;
            own.fall *= ring;
            const std::size_t length = std::size_t(own.end() * kRate);
            Signal signal =
                mKind == Tone ? _tone(length, frequency, parts, note, chance) : _noise(length, chance);
            _filter(signal, note, chance, 1);
            sum.resize(std::max(sum.size(), length));
            for (std::size_t i = 0; i < length; ++i) {
                const double t = double(i) / kRate;
                sum[i] += float(signal[i] * own.at(t) *
                                (1 - mTremoloDepth * (.5 - .5 * std::cos(2 * kPi * mTremoloRate * t))));
            }
        }
    }
    for (std::size_t i = 0; i < sum.size(); ++i) {
        double sample = sum[i];
        // Dividing by tanh(mDrive) keeps a sample of 1 at 1. The volume comes afterwards, so it
        // doesn't change the distortion.
        if (mDrive > 0)
            sample = std::tanh(mDrive * sample) / std::tanh(mDrive);
        if (mMute > 0 && double(i) / kRate > note.seconds) {
            // Falls from 1 to 0 in mMute seconds after the note's end, gently at both ends:
            // halfway u is .5 and the factor .75 - .25 = .5.
            const double u = std::max(0.0, 1 - (double(i) / kRate - note.seconds) / mMute);
            sample *= 3 * u * u - 2 * u * u * u;
        }
        sum[i] = float(sample * volume);
    }
    return sum;
}

// A sound without beginning or end, for loops. The filters run over it twice and only the second result is
// used, so that there is no click where the loop starts again.
Signal Layer::_endless(std::size_t length, Chance& chance) const {
    // No note is played here, so pitch and volume come from the layer's own options.
    const Note note;
    const double frequency = _draw(mFrequency, 0, note, chance);
    Signal signal = mKind == Tone ? _tone(length, frequency, _partsFor(frequency, note), note, chance)
                                  : _noise(length, chance);
    _filter(signal, note, chance, 2);
    const double volume = fromDecibels(_draw(mGain, 0, note, chance));
    for (std::size_t i = 0; i < length; ++i) {
        double sample =
            signal[i] *
            (1 - mTremoloDepth * (.5 - .5 * std::cos(2 * kPi * mTremoloRate * double(i) / kRate)));
        if (mDrive > 0)
            sample = std::tanh(mDrive * sample) / std::tanh(mDrive);
        signal[i] = float(sample * volume);
    }
    return signal;
}

// The sound of a bubble: its pitch rises as it nears the surface. Small bubbles sound higher and shorter.
Signal Layer::_drop(double frequency, const Note& note, Chance& chance) const {
    // At 1000 Hz with a ring of 1 this is 43 + 44.3, about 87 per second, and the sound falls by
    // 60 dB in 6.91 / 87, about .08 seconds.
    const double damping =
        (.043 * frequency + .0014 * std::pow(frequency, 1.5)) / _draw(mRing, 1, note, chance);
    const double upwards = _draw(mUpwards, .1, note, chance) * damping;
    const Envelope envelope{1 / frequency, 0, 6.91 / damping};
    Signal signal(std::size_t(envelope.end() * kRate));
    for (std::size_t i = 0; i < signal.size(); ++i) {
        const double t = double(i) / kRate;
        // The frequency at time t is frequency * (1 + upwards * t). The phase is its integral,
        // hence the half.
        signal[i] = float(sine(frequency * t * (1 + upwards * t / 2)) * envelope.at(t));
    }
    return signal;
}

Signal Layer::_tone(std::size_t length, double frequency, const std::vector<Part>& parts, const Note& note,
                    Chance& chance) const {
    // A sawtooth wave consists of many harmonics, so one period of their sum is stored in a table.
    constexpr int kSize = 4096;
    std::vector<float> turn;
    if (mIsSaw) {
        turn.resize(kSize + 1);
        for (int i = 0; i <= kSize; ++i)
            for (const Part& part : parts)
                turn[std::size_t(i)] += float(part.level * sine(part.ratio * i / kSize));
    }
    // Bends are in semitones: 12 doubles the frequency.
    const Curve bend = mBend ? mBend->draw(chance, note.frequency) : Curve{{{0, 0}}};
    const bool isSteady = bend.isSteady() && mVibratoDepth == 0;
    double step = frequency * std::exp2(bend.at(0) / 12) / kRate, phase = 0;
    Signal signal(length);
    for (std::size_t i = 0; i < length; ++i) {
        double sample = 0;
        if (mIsSaw) {
            const double place = (phase - std::floor(phase)) * kSize;
            const std::size_t index = std::size_t(place);
            sample = turn[index] + (turn[index + 1] - turn[index]) * (place - double(index));
        } else {
            for (const Part& part : parts)
                sample += part.level * sine(part.ratio * phase);
        }
        signal[i] = float(sample);
        if (!isSteady) {
            const double t = double(i) / kRate;
            // Vibrato fades in: its depth is half after .2 seconds and full after .4.
            const double swing = mVibratoDepth * std::min(1.0, t / .4) * sine(mVibratoRate * t);
            step = frequency * std::exp2((bend.at(t) + swing) / 12) / kRate;
        }
        // Adding up steps keeps the wave continuous when the pitch moves; frequency * t would
        // jump.
        phase += step;
    }
    return signal;
}

// The noise is scaled so that a frequency band is equally loud at every sample rate.
Signal Layer::_noise(std::size_t length, Chance& chance) const {
    // Evenly spread samples have a power of level * level / 3 over a range of kRate / 2 Hz. That
    // is 1/6000 per Hz, whatever kRate is.
    const double level = std::sqrt(kRate / 4000);
    Signal signal(length);
    for (float& sample : signal)
        sample = float(chance.between(-level, level));
    return signal;
}

void Layer::_filter(Signal& signal, const Note& note, Chance& chance, int rounds) const {
    const struct {
        const std::optional<Value>& frequency;
        Filter::Way way;
        double q;
    } kFilters[] = {
        {mLowPass, Filter::Low, .7}, {mBandPass, Filter::Band, mQ}, {mHighPass, Filter::High, .7}};
    for (const auto& row : kFilters) {
        if (!row.frequency)
            continue;
        const Curve frequency = row.frequency->draw(chance, note.frequency);
        Filter filter;
        filter.tune(frequency.at(0), row.q);
        // These rounds discard the output but leave the state as it is at the loop's end, ready
        // for its start. With one round the filter starts from silence.
        for (int round = 1; round < rounds; ++round)
            for (float sample : signal)
                filter.next(sample, row.way);
        for (std::size_t i = 0; i < signal.size(); ++i) {
            if (!frequency.isSteady())
                filter.tune(frequency.atInOctaves(double(i) / kRate), row.q);
            signal[i] = float(filter.next(signal[i], row.way));
        }
    }
}

}
