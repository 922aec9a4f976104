#pragma once

#include "host/Picture.h"

#include <memory>
#include <optional>
#include <string>

namespace Host {

// A film, decoded ahead on a thread of its own. At its end it goes on from repeatsFrom(), again and again.
class Movie {
public:
    virtual ~Movie() = default;

    virtual double seconds() const = 0;
    virtual double repeatsFrom() const = 0;   // equals seconds() if the film stops at its last picture
    // The sound as a WAV file, which includes two repeats; empty if the film has none.
    virtual std::string takeSound() = 0;

    // The picture to show `time` seconds after the start. `time` goes on during repeats and must never
    // decrease. Empty if the last picture is still the right one, or if the next isn't decoded yet; with
    // `waits`, the call waits until it is decoded.
    virtual std::optional<Picture> pictureAt(double time, bool waits) = 0;
};

// Expects the contents of a film's file. Null if it can't be played. Any thread may call this; the first call
// takes a while, because it loads the decoder.
std::unique_ptr<Movie> openMovie(const std::string& bytes);

}
