/*
 * Encodes a film as an MP4 in memory with FFmpeg: H.264 pictures and AAC sound. Both tracks are
 * set up before the header is written, since it describes them. Then the sound and the pictures
 * pass through their encoders into the shared file, each encoder is emptied, and the trailer
 * completes the file. FFmpeg's objects have owners that free them when a step throws.
 */
#include "content/baker/film/MovieFile.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>

namespace Baker {

namespace {

struct Release {
    void operator()(AVFormatContext* file) const {
        // The buffer is still open only if encoding failed on the way; encodeMovie() clears pb
        // after closing it.
        if (file->pb) {
            std::uint8_t* bytes = nullptr;
            avio_close_dyn_buf(file->pb, &bytes);
            av_free(bytes);
        }
        avformat_free_context(file);
    }
    void operator()(AVCodecContext* codec) const { avcodec_free_context(&codec); }
    void operator()(AVFrame* frame) const { av_frame_free(&frame); }
    void operator()(AVPacket* packet) const { av_packet_free(&packet); }
    void operator()(SwsContext* colours) const { sws_freeContext(colours); }
};
template <class T> using Owned = std::unique_ptr<T, Release>;

// FFmpeg reports failure as a negative number; other answers are passed on.
int check(int answer, const char* what) {
    if (answer >= 0)
        return answer;
    char reason[AV_ERROR_MAX_STRING_SIZE] = {};
    av_strerror(answer, reason, sizeof reason);
    throw std::runtime_error(std::string(what) + ": " + reason);
}

// Encodes the pictures or the sound of a film.
class Track {
public:
    Track(AVFormatContext& file, const char* encoder, const std::function<void(AVCodecContext&)>& setUp)
        : mFile(file), mPacket(av_packet_alloc()) {
        const AVCodec* codec = avcodec_find_encoder_by_name(encoder);
        if (!codec)
            throw std::runtime_error(std::string("no encoder ") + encoder);
        mCodec.reset(avcodec_alloc_context3(codec));
        // The settings must be in place before the encoder is opened, which fixes them.
        setUp(*mCodec);
        // MP4 keeps the encoder's headers in the description of the track, not among the packets.
        mCodec->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
        check(avcodec_open2(mCodec.get(), codec, nullptr), encoder);
        mStream = avformat_new_stream(&file, nullptr);
        mStream->time_base = mCodec->time_base;
        // Copied only after opening, because the encoder produces its headers then.
        check(avcodec_parameters_from_context(mStream->codecpar, mCodec.get()), encoder);
    }

    AVCodecContext& codec() { return *mCodec; }

    void write(const AVFrame* frame) {   // null: writes what is still in the encoder
        check(avcodec_send_frame(mCodec.get(), frame), "a frame");
        // An encoder may hold frames back and later return several packets for one, so this takes
        // whatever is ready.
        while (avcodec_receive_packet(mCodec.get(), mPacket.get()) >= 0) {
            mPacket->duration =
                std::max<std::int64_t>(mPacket->duration, 1);   // the last packet has no duration
            // Writing the header may have changed the time base of the stream. At 25 pictures per
            // second and 12800 ticks, a duration of 1 becomes 512.
            av_packet_rescale_ts(mPacket.get(), mCodec->time_base, mStream->time_base);
            mPacket->stream_index = mStream->index;
            check(av_interleaved_write_frame(&mFile, mPacket.get()), "a packet");
        }
    }

private:
    AVFormatContext& mFile;
    Owned<AVCodecContext> mCodec;
    Owned<AVPacket> mPacket;
    AVStream* mStream;
};

// Sends the sound in blocks of the size that the encoder asks for, which is known only once it is
// open. The samples go in as planar floats, so the track must be set up for that format, with one
// channel.
void writeSound(Track& track, const Signal& sound) {
    AVCodecContext& codec = track.codec();
    Owned<AVFrame> frame(av_frame_alloc());
    frame->format = codec.sample_fmt;
    frame->sample_rate = codec.sample_rate;
    frame->nb_samples = codec.frame_size;
    check(av_channel_layout_copy(&frame->ch_layout, &codec.ch_layout), "sound");
    check(av_frame_get_buffer(frame.get(), 0), "sound");
    for (std::size_t at = 0; at < sound.size(); at += std::size_t(codec.frame_size)) {
        // The encoder may still refer to the previous block; then the frame gets a new buffer
        // instead of overwriting it.
        check(av_frame_make_writable(frame.get()), "sound");
        const std::size_t count = std::min(sound.size() - at, std::size_t(codec.frame_size));
        auto* samples = reinterpret_cast<float*>(frame->data[0]);
        // Silence fills up the last block: of 2500 samples in blocks of 1024, the third has 452
        // samples and 572 zeros.
        std::fill_n(std::copy_n(sound.data() + at, count, samples), std::size_t(codec.frame_size) - count,
                    0.f);
        // The time base is one sample, so the position is also the time.
        frame->pts = std::int64_t(at);
        track.write(frame.get());
    }
    track.write(nullptr);
}

}

std::string encodeMovie(const MovieFormat& format, const Signal& sound,
                        const std::function<const std::uint8_t*(int number)>& picture, int bytesARow) {
    av_log_set_level(AV_LOG_ERROR);
    AVFormatContext* raw = nullptr;
    check(avformat_alloc_output_context2(&raw, nullptr, "mp4", nullptr), "mp4");
    const Owned<AVFormatContext> file(raw);
    file->flags |= AVFMT_FLAG_BITEXACT;   // writes no date
    // A film that repeats from second 4 carries the comment "repeats 4.000000". Without a repeat,
    // both times are equal and there is no comment.
    if (format.repeatsFrom < format.seconds)
        av_dict_set(&file->metadata, "comment", ("repeats " + std::to_string(format.repeatsFrom)).c_str(), 0);

    Track pictures(*file, "libx264", [&](AVCodecContext& codec) {
        codec.width = format.width;
        codec.height = format.height;
        codec.time_base = {1, format.rate};
        codec.framerate = {format.rate, 1};
        codec.pix_fmt = AV_PIX_FMT_YUV420P;
        codec.gop_size = 250;
        codec.thread_count = 2;
        for (const auto& [name, value] :
             {std::pair("preset", "veryfast"), {"crf", "25"}, {"tune", "animation"}, {"forced-idr", "1"}})
            av_opt_set(codec.priv_data, name, value, 0);
    });
    Track heard(*file, "aac", [](AVCodecContext& codec) {
        codec.sample_fmt = AV_SAMPLE_FMT_FLTP;
        codec.sample_rate = int(kRate);
        codec.time_base = {1, int(kRate)};
        codec.bit_rate = 64000;
        codec.ch_layout = AV_CHANNEL_LAYOUT_MONO;
    });
    check(avio_open_dyn_buf(&file->pb), "memory");
    check(avformat_write_header(file.get(), nullptr), "header");

    writeSound(heard, sound);
    const Owned<SwsContext> colours(sws_getContext(format.width, format.height, AV_PIX_FMT_BGR0, format.width,
                                                   format.height, AV_PIX_FMT_YUV420P, SWS_BILINEAR, nullptr,
                                                   nullptr, nullptr));
    Owned<AVFrame> frame(av_frame_alloc());
    frame->format = AV_PIX_FMT_YUV420P;
    frame->width = format.width;
    frame->height = format.height;
    check(av_frame_get_buffer(frame.get(), 0), "a picture");
    for (int i = 0; i < int(std::lround(format.seconds * format.rate)); ++i) {
        check(av_frame_make_writable(frame.get()), "a picture");
        // The pixels are converted before the next call of picture(), so it may return the same
        // buffer each time.
        const std::uint8_t* const rows[4] = {picture(i)};
        const int pitch[4] = {bytesARow};
        sws_scale(colours.get(), rows, pitch, 0, format.height, frame->data, frame->linesize);
        frame->pts = i;
        // Repeating from second 4 at 25 pictures per second makes picture 100 a key picture, so a
        // player can jump there without decoding earlier ones. Without a repeat, this number is
        // one past the last picture.
        frame->pict_type = i == int(std::lround(format.repeatsFrom * format.rate)) ? AV_PICTURE_TYPE_I
                                                                                   : AV_PICTURE_TYPE_NONE;
        pictures.write(frame.get());
    }
    // Pictures that the encoder still holds must be written before the trailer.
    pictures.write(nullptr);
    check(av_write_trailer(file.get()), "the end");
    std::uint8_t* bytes = nullptr;
    const int size = avio_close_dyn_buf(file->pb, &bytes);
    // Closing has freed pb, so it is cleared to keep Release from closing it again.
    file->pb = nullptr;
    const std::string all(reinterpret_cast<char*>(bytes), std::size_t(size));
    av_free(bytes);
    return all;
}

}
