#pragma once

#include "content/baker/sound/Layer.h"

#include <cstdint>
#include <functional>
#include <string>

namespace Baker {

struct MovieFormat {
    int width, height;
    int rate;   // pictures a second
    double seconds;
    double repeatsFrom;   // the film can be entered there
};

// The bytes of an MP4 file. `picture` answers the pixels of one by its number: blue, green, red and nothing,
// so many bytes a row.
std::string encodeMovie(const MovieFormat& format, const Signal& sound,
                        const std::function<const std::uint8_t*(int number)>& picture, int bytesARow);

}
