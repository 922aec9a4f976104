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
    PictureDecoding(std::string name, std::string bytes, const TextureSettings& settings);

    bool isDone(double patience) const;   // within so many seconds
    TexturePixels take();   // once; decoded here and now when nobody has begun. Without pixels: it is broken

private:
    using Task = std::packaged_task<TexturePixels()>;
    class Threads;

    std::shared_ptr<Task> mTask;
    std::future<TexturePixels> mPixels;
};

}
