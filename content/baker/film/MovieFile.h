#pragma once

#include "content/baker/sound/Layer.h"

#include <cstdint>
#include <functional>
#include <string>

namespace Baker {

struct MovieFormat {
    int width, height;
    int rate;   // pictures per second
    double seconds;
    double repeatsFrom;   // in seconds: after its end, the film goes on from here
};

// Returns the bytes of an MP4 file. `picture` returns the pixels of a picture by its number: blue, green, red
// and an unused byte, with `bytesARow` bytes per row.
std::string encodeMovie(const MovieFormat& format, const Signal& sound,
                        const std::function<const std::uint8_t*(int number)>& picture, int bytesARow);

}
