#pragma once

#include "engine/render/TexturePixels.h"

#include <future>
#include <memory>
#include <string>

namespace Tessaro {

// Decodes the bytes of a picture file into pixels for the graphics card. A few threads do this in the
// background, in the order of the requests.
class PictureDecoding {
public:
    // `size` is the number of bytes of the decoded picture, or 0 if it is unknown. Decoding ahead pauses when
    // too many bytes wait to be taken.
    PictureDecoding(std::string name, std::string bytes, const TextureSettings& settings, std::size_t size);
    ~PictureDecoding();
    PictureDecoding(const PictureDecoding&) = delete;

    bool isDone(double patience) const;   // waits for up to `patience` seconds
    // Lets the threads decode all pictures that were requested so far. Later requests wait for the next call.
    static void begin();
    static void setAhead(bool isAhead);   // false: decode on demand only
    // Returns the pixels, or none if the file is broken. Call this only once. If no thread has started to
    // decode the picture, this function does it.
    TexturePixels take();

private:
    using Task = std::packaged_task<TexturePixels()>;
    class Threads;

    bool _takeBack();   // false: a thread has started it

    std::shared_ptr<Task> mTask;
    const std::size_t mSize;
    std::future<TexturePixels> mPixels;
};

}
