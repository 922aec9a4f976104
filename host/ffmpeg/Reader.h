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

// One stream of a film in memory, from its packets to what is seen or heard.
class FilmReader {
public:
    enum Stream { Pictures, Sound };

    FilmReader(std::shared_ptr<const std::string> bytes, Stream stream);
    ~FilmReader();
    FilmReader(const FilmReader&) = delete;

    explicit operator bool() const { return mDecoder != nullptr; }
    double seconds() const;                           // of the stream
    std::string tag(const std::string& name) const;   // what its maker wrote into it

    AVFrame* next();   // null at the end, and where the file breaks off
    double timeOf(const AVFrame& frame) const;
    double lengthOf(const AVFrame& frame) const;   // 0 when the file doesn't tell
    void seek(double second);                      // to the last whole picture before it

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
