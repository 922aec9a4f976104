#pragma once

#include "engine/render/TexturePixels.h"

#include <future>
#include <memory>
#include <string>

namespace Tessaro {

// Decodes the bytes of a picture file into pixels for the graphics card. A few threads do this in the
// background, in the order of the requests. They share no other data with the rest of the game.
class PictureDecoding {
public:
    // `size` is the number of bytes of its pixels, because decoding ahead stops at a limit of bytes. 0:
    // unknown.
    PictureDecoding(std::string name, std::string bytes, const TextureSettings& settings, std::size_t size);
    ~PictureDecoding();
    PictureDecoding(const PictureDecoding&) = delete;

    bool isDone(double patience) const;   // waits for up to `patience` seconds
    // Lets the threads decode all pictures that were requested so far. They rest while a frame requests more.
    static void begin();
    static void setAhead(bool isAhead);   // false: decode on demand only
    // Call this once. If no thread has started, it decodes the picture itself. Without pixels, the file is
    // broken.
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
