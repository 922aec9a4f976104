#pragma once

#include "host/Picture.h"

#include <memory>
#include <optional>
#include <string>

namespace Host {

// A film, decoded ahead on a thread of its own. Its end goes over into an earlier second, again and again.
class Movie {
public:
    virtual ~Movie() = default;

    virtual double seconds() const = 0;
    virtual double repeatsFrom() const = 0;   // `seconds()` for one that stands still at its end
    // As a WAV, with that of two repeats after its end; empty when it has none.
    virtual std::string takeSound() = 0;

    // What is seen so long after the start, repeats counted; time never goes back. Nothing while that hasn't
    // changed, or isn't decoded yet, unless the caller waits for it. What nobody asks for costs little.
    virtual std::optional<Picture> pictureAt(double time, bool waits) = 0;
};

// Takes the bytes of a file. Null when it can't be played. The first one takes a while, from any thread.
std::unique_ptr<Movie> openMovie(const std::string& bytes);

}
