#pragma once

#include "host/Sound.h"

#include <fstream>
#include <string>

// Gives the game a loudspeaker, and writes down what comes out of it: a WAV with left and right. Music is
// heard from the next piece on.
class Ear {
public:
    explicit Ear(const std::string& path);
    ~Ear();
    Ear(const Ear&) = delete;

    void listen(double seconds);

private:
    void _writeHeader();

    Host::Loopback* mSpeaker;   // the game's own, as long as it runs
    std::ofstream mFile;
    double mSeconds = 0;
    std::uint32_t mFrames = 0;   // written so far
};
