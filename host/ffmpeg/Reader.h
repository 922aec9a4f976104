#pragma once

#include "host/Picture.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

struct AVCodecContext;
struct AVFormatContext;
struct AVFrame;
struct AVIOContext;
struct AVPacket;
struct SwsContext;

namespace Host {

// Decodes one stream of a film in memory: its pictures or its sound.
class FilmReader {
public:
    enum Stream { Pictures, Sound };

    FilmReader(std::shared_ptr<const std::string> bytes, Stream stream);
    ~FilmReader();
    FilmReader(const FilmReader&) = delete;

    explicit operator bool() const { return mDecoder != nullptr; }
    double seconds() const;                           // of the stream
    std::string tag(const std::string& name) const;   // an entry of the film's metadata, such as "comment"

    AVFrame* next();   // the next picture or piece of sound; null at the end
    double timeOf(const AVFrame& frame) const;
    double lengthOf(const AVFrame& frame) const;   // 0 if the file doesn't say
    void seek(double second);                      // to the last key frame that isn't after this second

    Picture toPicture(const AVFrame& frame);

private:
    struct Source {
        std::shared_ptr<const std::string> bytes;
        std::int64_t place = 0;
    };
    bool _open(Stream stream);

    Source mSource;
    AVIOContext* mInput = nullptr;
    AVFormatContext* mFile = nullptr;
    AVCodecContext* mDecoder = nullptr;
    AVPacket* mPacket = nullptr;
    AVFrame* mFrame = nullptr;
    SwsContext* mColours = nullptr;
    int mStream = -1;
    bool mIsDrained = false;
};

}
