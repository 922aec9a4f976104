/*
 * Works on whole signals in memory: makes reverb, lowers the middle of a loop, sets loudness, and
 * packs samples as WAV or Ogg Vorbis bytes. For reverb, each side goes through a Diffuser into the
 * delay lines of a Hall, which feed back into each other. Biquad does the other filtering, both
 * for the dip in makeRoom() and for the weighting through which loudness() measures; level()
 * derives its gain from that measurement. No state is kept between calls, so filters and halls
 * start silent. encodeWav() clips what is beyond -1 to 1, so level() belongs before it.
 */
#include "content/baker/sound/Mix.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <numbers>
#include <stdexcept>
#include <vorbis/vorbisenc.h>

namespace Baker {

namespace {

class Delay {
public:
    explicit Delay(double seconds) : mSamples(std::size_t(std::lround(seconds * kRate))) {}
    double oldest() const { return mSamples[mPlace]; }
    void push(double sample) {
        mSamples[mPlace] = sample;
        mPlace = (mPlace + 1) % mSamples.size();
    }

private:
    std::vector<double> mSamples;
    std::size_t mPlace = 0;
};

// Spreads a click over some milliseconds, so that the reverb doesn't rattle.
class Diffuser {
public:
    explicit Diffuser(double stretch)
        : mDelays{Delay(.0031 * stretch), Delay(.0053 * stretch), Delay(.0089 * stretch)} {}
    double next(double x) {
        for (Delay& delay : mDelays) {
            // An all-pass filter: the -.6 * w below evens out the coloring that the feedback of .6
            // * y alone would cause. Both factors must be equal, and below 1, or the echoes would
            // grow.
            const double y = delay.oldest(), w = x + .6 * y;
            delay.push(w);
            x = y - .6 * w;
        }
        return x;
    }

private:
    std::array<Delay, 3> mDelays;
};

class Hall {
public:
    explicit Hall(double seconds) {
        for (int i = 0; i < kLines; ++i) {
            // From .021 to about .076 seconds, in uneven steps of samples, so that the echoes of
            // the lines seldom coincide.
            const double length = .021 * std::pow(1.09, i);
            mLines.emplace_back(length);
            // Longer lines lose more per pass, so that all of them are down by 60 dB after
            // `seconds`. With 1 second, the shortest keeps 10^-.063 = .865.
            mFade[i] = std::pow(10, -3 * length / seconds);
        }
    }
    std::pair<double, double> next(double left, double right) {
        const std::array<double, 2> in = {mLeft.next(left), mRight.next(right)};
        std::array<double, kLines> out;
        double sum = 0;
        for (int i = 0; i < kLines; ++i) {
            // A low-pass inside the loop, so high frequencies die away sooner than low ones. All
            // lines are read before any is written, because the feedback needs the complete sum.
            mWarm[i] += kDamping * (mLines[i].oldest() - mWarm[i]);
            out[i] = mWarm[i] * mFade[i];
            sum += out[i];
        }
        std::array<double, 2> heard = {0, 0};
        for (int i = 0; i < kLines; ++i) {
            // sum / 8 is 2 / kLines times the sum. With that factor the mixing of the lines keeps
            // their total energy, and only mFade and mWarm make the sound decay. Another kLines
            // needs another divisor. Even lines carry left, odd ones right.
            mLines[i].push((i & 2 ? -1 : 1) * in[i & 1] + out[i] - sum / 8);
            heard[i & 1] += (i & 4 ? -.25 : .25) * out[i];
        }
        return {heard[0], heard[1]};
    }

private:
    static constexpr int kLines = 16;
    inline static const double kDamping = 1 - std::exp(-2 * std::numbers::pi * 3500 / kRate);

    Diffuser mLeft{1}, mRight{1.07};
    std::vector<Delay> mLines;
    std::array<double, kLines> mFade{}, mWarm{};
};

// Coefficients of a second-order filter, already divided so that the one of the current output is
// 1. run() starts with silence as its past, so one filter can serve several signals.
struct Biquad {
    double b0, b1, b2, a1, a2;

    void run(std::vector<double>& samples) const {
        double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
        for (double& sample : samples) {
            const double y = b0 * sample + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
            x2 = x1;
            x1 = sample;
            y2 = y1;
            y1 = sample = y;
        }
    }
};

// Weighs frequencies as the ear does: a high-shelf filter for the effect of the head, then a high-pass.
std::vector<double> weighted(const Signal& signal) {
    // Calculated from kRate, so the filters stay right if the rate changes. This also sets k and
    // n, which the shelf must use before the second call overwrites them.
    const auto feedback = [](double frequency, double q, double& k, double& n) {
        k = std::tan(std::numbers::pi * frequency / kRate);
        n = 1 + k / q + k * k;
        return std::pair(2 * (k * k - 1) / n, (1 - k / q + k * k) / n);
    };
    constexpr double kShelfQ = .70718, kV = 1.58486, kW = 1.25872;
    double k, n;
    const auto [s1, s2] = feedback(1681.97, kShelfQ, k, n);
    // Leaves low frequencies as they are and multiplies high ones by kV, about 4 dB.
    const Biquad shelf{(kV + kW * k / kShelfQ + k * k) / n, 2 * (k * k - kV) / n,
                       (kV - kW * k / kShelfQ + k * k) / n, s1, s2};
    const auto [h1, h2] = feedback(38.1355, .50033, k, n);
    // 1 - 2 + 1 = 0, so a constant offset doesn't count as loudness.
    const Biquad highPass{1, -2, 1, h1, h2};
    std::vector<double> samples(signal.begin(), signal.end());
    shelf.run(samples);
    highPass.run(samples);
    return samples;
}

}

Stereo reverb(const Signal& left, const Signal& right, double seconds, bool isRing) {
    Hall hall(seconds);
    // Leaves space for the tail: 1 second of sound with 2 seconds of reverb gives 96000 samples.
    // `right` must be as long as `left`.
    const std::size_t length = left.size() + (isRing ? 0 : std::size_t(seconds * kRate));
    Stereo heard{Signal(length), Signal(length)};
    // The hall isn't reset between the rounds; its delay lines carry the echoes over the seam.
    for (int round = 0; round < (isRing ? 2 : 1); ++round)
        for (std::size_t i = 0; i < length; ++i) {
            const bool isSounding = i < left.size();
            const auto [l, r] = hall.next(isSounding ? left[i] : 0, isSounding ? right[i] : 0);
            heard.left[i] = float(l);
            heard.right[i] = float(r);
        }
    return heard;
}

void makeRoom(Signal& ring, double decibels) {
    constexpr double kMiddle = 520, kQ = .6;   // Hz, where the dip is deepest
    // Divided by 40, not 20, because depth acts twice in the middle, above and below the fraction
    // line. For 6 dB it is .708, and .708 * .708 = .501 is -6 dB.
    const double turn = 2 * std::numbers::pi * kMiddle / kRate, depth = std::pow(10, -decibels / 40);
    const double alpha = std::sin(turn) / (2 * kQ), n = 1 + alpha / depth, cosine = -2 * std::cos(turn) / n;
    const Biquad dip{(1 + alpha * depth) / n, cosine, (1 - alpha * depth) / n, cosine,
                     (1 - alpha / depth) / n};
    // The filter remembers earlier samples. In the second copy it starts with what the end of the
    // loop left behind, so the seam doesn't click.
    std::vector<double> twice(ring.begin(), ring.end());
    twice.insert(twice.end(), ring.begin(), ring.end());
    dip.run(twice);
    std::copy(twice.begin() + std::ptrdiff_t(ring.size()), twice.end(), ring.begin());
}

double loudness(const std::vector<const Signal*>& channels, double stretch) {
    std::vector<double> power;   // entry i: sum of the squares of the first i samples of all channels
    for (const Signal* channel : channels) {
        const std::vector<double> samples = weighted(*channel);
        // The channels must be equally long, since their sums are added entry by entry. With these
        // running sums, the power of any stretch is a single subtraction.
        power.resize(samples.size() + 1);
        double sum = 0;
        for (std::size_t i = 0; i < samples.size(); ++i) {
            sum += samples[i] * samples[i];
            power[i + 1] += sum;
        }
    }
    const std::size_t all = power.size() - 1;
    const std::size_t window = stretch > 0 ? std::size_t(stretch * kRate) : all;
    // A sound shorter than the stretch counts as if silence followed: the loop doesn't run, and
    // its whole power is divided by the full window.
    double loudest = power[std::min(window, all)];
    for (std::size_t end = window; end <= all; ++end)
        loudest = std::max(loudest, power[end] - power[end - window]);
    // 1e-20 keeps the logarithm finite; silence gives about -200.7.
    return -.691 + 10 * std::log10(loudest / double(window) + 1e-20);
}

void level(const std::vector<Signal*>& channels, double lufs, double stretch) {
    double peak = 0;
    for (const Signal* channel : channels)
        for (float sample : *channel)
            peak = std::max(peak, double(std::abs(sample)));
    const double wanted = fromDecibels(lufs - loudness({channels.begin(), channels.end()}, stretch));
    // The smaller gain wins, so a sound with high peaks stays quieter than `lufs`. One gain for
    // all channels keeps their balance. 1e-9 avoids a division by zero in silence.
    const double volume = std::min(wanted, fromDecibels(-1) / std::max(peak, 1e-9));
    for (Signal* channel : channels)
        for (float& sample : *channel)
            sample = float(sample * volume);
}

std::string encodeWav(const Signal& mono) {
    const std::uint32_t bytes = std::uint32_t(mono.size() * 2), rate = std::uint32_t(kRate);
    // Copied to the file as it lies in memory, so the order and size of the fields are the format,
    // and padding would break it. `rest` counts the bytes after itself: 44 - 8 = 36, plus the
    // samples.
    const struct {
        char riff[4] = {'R', 'I', 'F', 'F'};
        std::uint32_t rest;
        char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
        std::uint32_t formatSize = 16;
        std::uint16_t pcm = 1, channels = 1;
        std::uint32_t rate, bytesPerSecond;
        std::uint16_t bytesPerSample = 2, bits = 16;
        char data[4] = {'d', 'a', 't', 'a'};
        std::uint32_t size;
    } header{.rest = 36 + bytes, .rate = rate, .bytesPerSecond = rate * 2, .size = bytes};
    static_assert(sizeof header == 44);
    std::string file(sizeof header + bytes, '\0');
    std::memcpy(file.data(), &header, sizeof header);
    for (std::size_t i = 0; i < mono.size(); ++i) {
        // Without the clamp, 1.2 would become 39320, too much for 16 bits.
        const std::int16_t sample = std::int16_t(std::lround(std::clamp(mono[i], -1.f, 1.f) * 32767));
        std::memcpy(&file[sizeof header + i * 2], &sample, 2);
    }
    return file;
}

std::string encodeOgg(const Stereo& music) {
    vorbis_info info;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, 2, long(kRate), kMusicQuality))
        throw std::runtime_error("the Vorbis encoder can't be started");
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state state;
    vorbis_analysis_init(&state, &info);
    vorbis_block block;
    vorbis_block_init(&state, &block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);   // the same number always, so that the same music is the same file

    std::string file;
    ogg_page page;
    // A page points into memory of the stream, so it must be copied before the stream is used
    // again.
    const auto write = [&] {
        file.append(reinterpret_cast<char*>(page.header), std::size_t(page.header_len));
        file.append(reinterpret_cast<char*>(page.body), std::size_t(page.body_len));
    };
    ogg_packet packets[3];
    vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
    for (ogg_packet& packet : packets)
        ogg_stream_packetin(&stream, &packet);
    // Ends the page even if it isn't full, because the audio has to begin on a new one.
    while (ogg_stream_flush(&stream, &page))
        write();

    constexpr std::size_t kChunk = 1024;
    // 2500 samples go in as 1024, 1024, 452 and 0. The empty round makes the encoder release what
    // it still holds.
    for (std::size_t done = 0; done <= music.left.size();) {
        const std::size_t count = std::min(kChunk, music.left.size() - done);
        if (count > 0) {
            float** channels = vorbis_analysis_buffer(&state, int(count));
            std::copy_n(&music.left[done], count, channels[0]);
            std::copy_n(&music.right[done], count, channels[1]);
        }
        vorbis_analysis_wrote(&state, int(count));   // 0 ends the stream
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            // No packet is asked for here, because the bitrate manager hands them out below.
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            while (vorbis_bitrate_flushpacket(&state, &packets[0])) {
                ogg_stream_packetin(&stream, &packets[0]);
                while (ogg_stream_pageout(&stream, &page))
                    write();
            }
        }
        if (count == 0)
            break;
        done += count;
    }
    while (ogg_stream_flush(&stream, &page))
        write();
    // In reverse order of creation; `info` goes last because `state` refers to it.
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return file;
}

}
