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

    // The picture `time` seconds after the start, counting repeats. `time` must never decrease. Empty if the
    // picture is still the one of the last call, or isn't decoded yet; if `waits` is true, the call waits for
    // it. Pictures that are skipped cost little.
    virtual std::optional<Picture> pictureAt(double time, bool waits) = 0;
};

// Expects the contents of a film's file. Null if it can't be played. Any thread may call this; the first call
// takes a while, because it loads the decoder.
std::unique_ptr<Movie> openMovie(const std::string& bytes);

}
