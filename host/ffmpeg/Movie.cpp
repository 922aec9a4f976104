#include "host/Movies.h"
#include "host/ffmpeg/Reader.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavutil/log.h>
}

#include <algorithm>
#include <condition_variable>
#include <cstdlib>
#include <cstring>
#include <deque>
#include <mutex>
#include <thread>

namespace Host {
namespace {

constexpr std::size_t kAhead = 6;      // pictures that are decoded before they are needed
constexpr double kLongest = 600;       // seconds; the rest of a longer film isn't shown
constexpr double kHalfPicture = .01;   // seconds; smaller differences between times are ignored

class FileMovie : public Movie {
public:
    explicit FileMovie(std::shared_ptr<const std::string> bytes)
        : mBytes(std::move(bytes)), mReader(mBytes, FilmReader::Pictures) {
        if (!mReader)
            return;
        mSeconds = std::clamp(mReader.seconds(), 0., kLongest);
        const std::string mark = mReader.tag("comment");   // "repeats 10.5"
        mRepeatsFrom = mark.starts_with("repeats ") ? std::atof(mark.c_str() + 8) : mSeconds;
        if (!(mRepeatsFrom >= 0 && mRepeatsFrom + kHalfPicture < mSeconds))
            mRepeatsFrom = mSeconds;
        mDecoding = std::jthread([this](const std::stop_token& stop) { _decode(stop); });
    }

    explicit operator bool() const { return mSeconds > 0; }
    double seconds() const override { return mSeconds; }
    double repeatsFrom() const override { return mRepeatsFrom; }
    std::string takeSound() override;
    std::optional<Picture> pictureAt(double time, bool waits) override;

private:
    struct Frame {
        double time;
        Picture picture;
    };

    void _decode(const std::stop_token& stop);
    bool _isPast(double end);                               // true: only later pictures are needed
    bool _hand(Frame frame, const std::stop_token& stop);   // false: the film is being closed

    const std::shared_ptr<const std::string> mBytes;
    FilmReader mReader;   // once the thread runs, only it uses this
    double mSeconds = 0;
    double mRepeatsFrom = 0;

    std::mutex mAccess;
    std::condition_variable_any mChange;
    std::deque<Frame> mFrames;   // decoded, but not shown yet
    double mAsked = 0;           // the time of the last call of pictureAt()
    bool mIsOver = false;        // no more pictures will follow
    std::jthread mDecoding;      // last, so that it ends before the other members are destroyed
};

bool FileMovie::_hand(Frame frame, const std::stop_token& stop) {
    std::unique_lock lock(mAccess);
    if (!mChange.wait(lock, stop, [this] { return mFrames.size() < kAhead; }))
        return false;
    mFrames.push_back(std::move(frame));
    mChange.notify_all();
    return true;
}

bool FileMovie::_isPast(double end) {
    std::lock_guard lock(mAccess);
    return end < mAsked;
}

void FileMovie::_decode(const std::stop_token& stop) {
    double round = 0;   // total length of the earlier repeats, in seconds
    bool isGoingOn = true;
    while (isGoingOn) {
        const double from = round > 0 ? mRepeatsFrom : 0;
        bool hasAny = false;
        while (AVFrame* frame = isGoingOn ? mReader.next() : nullptr) {
            const double time = mReader.timeOf(*frame);
            if (time < from - kHalfPicture || time > mSeconds - kHalfPicture)
                continue;
            hasAny = true;
            const double end = time + mReader.lengthOf(*frame);
            if (end > time && end < mSeconds - kHalfPicture && _isPast(round + end))
                continue;   // too late to be shown
            Picture picture = mReader.toPicture(*frame);
            isGoingOn = picture.pixels.empty() || _hand({round + time, std::move(picture)}, stop);
        }
        isGoingOn = isGoingOn && hasAny && mRepeatsFrom < mSeconds && !stop.stop_requested();
        round += mSeconds - mRepeatsFrom;
        if (isGoingOn)
            mReader.seek(mRepeatsFrom);
    }
    std::lock_guard lock(mAccess);
    mIsOver = true;
    mChange.notify_all();
}

std::optional<Picture> FileMovie::pictureAt(double time, bool waits) {
    std::unique_lock lock(mAccess);
    mAsked = time;
    std::optional<Picture> shown;
    for (;;) {
        if (waits)   // until the next picture is decoded, or the film is over
            mChange.wait(lock, [this] { return !mFrames.empty() || mIsOver; });
        if (mFrames.empty() || mFrames.front().time > time + kHalfPicture)
            return shown;
        shown = std::move(mFrames.front().picture);
        mFrames.pop_front();
        mChange.notify_all();
    }
}

void put(std::string& file, std::uint32_t number, int bytes) {
    for (int i = 0; i < bytes; ++i)
        file += char(number >> (8 * i));
}

std::string toWav(const std::vector<std::int16_t>& samples, int rate) {
    const auto size = std::uint32_t(samples.size() * sizeof samples[0]);
    std::string file = "RIFF";
    put(file, 36 + size, 4);
    file += "WAVEfmt ";
    put(file, 16, 4);
    put(file, 1, 2);   // uncompressed
    put(file, 1, 2);   // one channel
    put(file, std::uint32_t(rate), 4);
    put(file, std::uint32_t(rate * 2), 4);
    put(file, 2, 2);
    put(file, 16, 2);
    file += "data";
    put(file, size, 4);
    return file.append(reinterpret_cast<const char*>(samples.data()), size);
}

// The average of all channels, for both formats that the decoders write.
float mixed(const AVFrame& frame, int index) {
    const int channels = std::max(1, frame.ch_layout.nb_channels);
    float sum = 0;
    for (int channel = 0; channel < channels; ++channel)
        if (frame.format == AV_SAMPLE_FMT_FLTP)
            sum += reinterpret_cast<const float*>(frame.extended_data[channel])[index];
        else if (frame.format == AV_SAMPLE_FMT_S16)
            sum += float(reinterpret_cast<const std::int16_t*>(frame.data[0])[index * channels + channel]) /
                   32768;
    return sum / float(channels);
}

std::string FileMovie::takeSound() {
    FilmReader reader(mBytes, FilmReader::Sound);
    std::vector<std::int16_t> samples;
    const double seconds = mSeconds + 2 * (mSeconds - mRepeatsFrom);
    int rate = 0;
    while (AVFrame* frame = reader ? reader.next() : nullptr) {
        rate = frame->sample_rate;
        const auto place = std::size_t(std::clamp(reader.timeOf(*frame), 0., seconds) * rate + .5);
        samples.resize(std::max(samples.size(), place + std::size_t(frame->nb_samples)));
        for (int i = 0; i < frame->nb_samples; ++i)
            samples[place + std::size_t(i)] = std::int16_t(std::clamp(mixed(*frame, i), -1.f, 1.f) * 32767);
    }
    samples.resize(std::size_t(seconds * rate));
    return samples.empty() ? "" : toWav(samples, rate);
}

}

}

// The game calls this after loading the library. The caller owns the film; null if it can't be played.
extern "C" Host::Movie* openMovieFile(const std::string& bytes) {
    av_log_set_level(AV_LOG_FATAL);
    auto movie = std::make_unique<Host::FileMovie>(std::make_shared<const std::string>(bytes));
    return *movie ? movie.release() : nullptr;
}
