#pragma once

#include "engine/render/TexturePixels.h"

#include <future>
#include <memory>
#include <string>

namespace Tessaro {

// A picture on its way from the bytes of its file to the pixels that the graphics card takes. A few threads
// decode them beside everything else, the first one first; they share nothing with whoever waits.
class PictureDecoding {
public:
    // `size`, of its pixels, in bytes: nobody decodes much that waits. 0: nobody knows.
    PictureDecoding(std::string name, std::string bytes, const TextureSettings& settings, std::size_t size);
    ~PictureDecoding();
    PictureDecoding(const PictureDecoding&) = delete;

    bool isDone(double patience) const;   // within so many seconds
    static void begin();                  // with all that came until now: the threads rest while a frame asks
    static void setAhead(bool isAhead);   // false: nobody decodes what nobody takes
    TexturePixels take();   // once; decoded here and now when nobody has begun. Without pixels: it is broken

private:
    using Task = std::packaged_task<TexturePixels()>;
    class Threads;

    bool _takeBack();   // false: somebody has begun

    std::shared_ptr<Task> mTask;
    const std::size_t mSize;
    std::future<TexturePixels> mPixels;
};

}
