/*
 * Decodes one stream, pictures or sound, of an MP4 film that lies in memory. FFmpeg fetches the
 * bytes through two callbacks that work on mSource. After opening, next() hands out one frame at a
 * time, timeOf() and lengthOf() turn its times into seconds, and toPicture() converts it to RGBA.
 * seek() moves both the file and the decoder, after which next() goes on from there.
 */
#include "host/ffmpeg/Reader.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <cstring>

namespace Host {
namespace {

constexpr int kInputSize = 1 << 15;
constexpr int kLargest = 2048;   // pixels; a film that is wider or higher isn't played

// FFmpeg 6 renamed this member.
template <class Frame> std::int64_t durationOf(const Frame& frame) {
    if constexpr (requires { frame.duration; })
        return frame.duration;
    else
        return frame.pkt_duration;
}

}

FilmReader::FilmReader(std::shared_ptr<const std::string> bytes, Stream stream) : mSource{std::move(bytes)} {
    if (_open(stream))
        return;
    // No decoder is left after any failure; the destructor frees the rest.
    avcodec_free_context(&mDecoder);
}

bool FilmReader::_open(Stream stream) {
    mPacket = av_packet_alloc();
    mFrame = av_frame_alloc();
    const auto read = [](void* user, std::uint8_t* target, int size) {
        auto& source = *static_cast<Source*>(user);
        const std::int64_t left = std::int64_t(source.bytes->size()) - source.place;
        const int count = int(std::min<std::int64_t>(size, left));
        // FFmpeg expects an error code at the end, not a count of 0.
        if (count <= 0)
            return AVERROR_EOF;
        std::memcpy(target, source.bytes->data() + source.place, std::size_t(count));
        source.place += count;
        return count;
    };
    const auto seek = [](void* user, std::int64_t offset, int from) {
        auto& source = *static_cast<Source*>(user);
        const auto size = std::int64_t(source.bytes->size());
        // This is a question about the size, so the place must not move.
        if (from & AVSEEK_SIZE)
            return size;
        const std::int64_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? source.place : size;
        // The place stays within the bytes: in 1000 bytes at place 200, an offset of -300 from
        // there gives 0, not -100.
        return source.place = std::clamp(start + offset, std::int64_t(0), size);
    };
    // FFmpeg keeps the address of mSource, so the reader must stay where it is in memory. The
    // buffer comes from av_malloc() because FFmpeg may free it and put another in its place.
    mInput = avio_alloc_context(static_cast<std::uint8_t*>(av_malloc(kInputSize)), kInputSize, 0, &mSource,
                                read, nullptr, seek);
    mFile = avformat_alloc_context();
    mFile->pb = mInput;
    // On failure avformat_open_input() frees mFile and sets it to null, so the destructor can
    // still close it.
    if (avformat_open_input(&mFile, nullptr, av_find_input_format("mp4"), nullptr) < 0 ||
        avformat_find_stream_info(mFile, nullptr) < 0)
        return false;
    const AVCodec* codec = nullptr;
    mStream = av_find_best_stream(mFile, stream == Sound ? AVMEDIA_TYPE_AUDIO : AVMEDIA_TYPE_VIDEO, -1, -1,
                                  &codec, 0);
    if (mStream < 0 || !codec)
        return false;
    // Packets of other streams are dropped while reading, so next() seldom meets one.
    for (unsigned i = 0; i < mFile->nb_streams; ++i)
        if (int(i) != mStream)
            mFile->streams[i]->discard = AVDISCARD_ALL;
    const AVCodecParameters* kind = mFile->streams[mStream]->codecpar;
    if (kind->width > kLargest || kind->height > kLargest)
        return false;
    mDecoder = avcodec_alloc_context3(codec);
    mDecoder->thread_count = 1;
    return avcodec_parameters_to_context(mDecoder, kind) >= 0 && avcodec_open2(mDecoder, codec, nullptr) >= 0;
}

FilmReader::~FilmReader() {
    sws_freeContext(mColours);
    av_frame_free(&mFrame);
    av_packet_free(&mPacket);
    avcodec_free_context(&mDecoder);
    // This leaves mInput alone, because the reader supplied it. Its buffer is freed through
    // mInput, which knows the present one, and before the context that holds the pointer.
    avformat_close_input(&mFile);
    if (mInput)
        av_freep(&mInput->buffer);
    avio_context_free(&mInput);
}

double FilmReader::seconds() const {
    const AVStream& stream = *mFile->streams[mStream];
    // An unknown duration is negative and gives 0. With a time base of 1/90000, a duration of
    // 900000 gives 10 seconds.
    return stream.duration > 0 ? double(stream.duration) * av_q2d(stream.time_base) : 0;
}

std::string FilmReader::tag(const std::string& name) const {
    const AVDictionaryEntry* entry = av_dict_get(mFile->metadata, name.c_str(), nullptr, 0);
    return entry ? entry->value : "";
}

// The frame belongs to the reader, and the next call overwrites it. Null means the end or an
// error.
AVFrame* FilmReader::next() {
    for (;;) {
        // The decoder is asked before a packet is read, since one packet can yield several frames
        // or none. EAGAIN means that it needs more input.
        const int answer = avcodec_receive_frame(mDecoder, mFrame);
        if (answer >= 0)
            return mFrame;
        if (answer != AVERROR(EAGAIN) || mIsDrained)
            return nullptr;
        if (av_read_frame(mFile, mPacket) < 0) {
            mIsDrained = true;
            // An empty packet tells the decoder that the film is over, so that it gives out the
            // frames it still holds back.
            avcodec_send_packet(mDecoder, nullptr);
            continue;
        }
        if (mPacket->stream_index == mStream)
            avcodec_send_packet(mDecoder, mPacket);   // a broken packet is skipped
        av_packet_unref(mPacket);
    }
}

double FilmReader::timeOf(const AVFrame& frame) const {
    const AVStream& stream = *mFile->streams[mStream];
    return double(frame.best_effort_timestamp) * av_q2d(stream.time_base);
}

double FilmReader::lengthOf(const AVFrame& frame) const {
    return double(durationOf(frame)) * av_q2d(mFile->streams[mStream]->time_base);
}

void FilmReader::seek(double second) {
    const AVStream& stream = *mFile->streams[mStream];
    // Goes to a key frame at or before the time, since decoding can't start in between. The first
    // frames may therefore be earlier than asked, and the caller must skip them.
    av_seek_frame(mFile, mStream, std::int64_t(second / av_q2d(stream.time_base) + .5), AVSEEK_FLAG_BACKWARD);
    // Drops frames from the old place and ends the drained state, in which the decoder would
    // accept no more packets.
    avcodec_flush_buffers(mDecoder);
    mIsDrained = false;
}

Picture FilmReader::toPicture(const AVFrame& frame) {
    // The converter is reused until the size or format of the frames changes.
    mColours =
        sws_getCachedContext(mColours, frame.width, frame.height, AVPixelFormat(frame.format), frame.width,
                             frame.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    Picture picture{frame.width, frame.height, {}};
    // The size is checked again, because a frame can differ from what the file announced. The
    // empty picture tells the caller to skip the frame.
    if (!mColours || frame.width > kLargest || frame.height > kLargest)
        return {};
    picture.pixels.resize(std::size_t(frame.width) * std::size_t(frame.height) * 4);
    std::uint8_t* rows[4] = {picture.pixels.data()};
    // Rows follow each other without gaps, four bytes for each pixel: a width of 640 gives 2560
    // bytes.
    const int pitch[4] = {frame.width * 4};
    sws_scale(mColours, frame.data, frame.linesize, 0, frame.height, rows, pitch);
    return picture;
}

}
