#pragma once

#include "host/Sound.h"

#include <fstream>
#include <string>

// Records the game's sound in stereo WAV files. Music that is already playing isn't recorded, only the next
// piece.
class Ear {
public:
    Ear();
    ~Ear();
    Ear(const Ear&) = delete;

    void writeTo(const std::string& path);   // "": stops writing
    void listen(double seconds);

private:
    void _close();
    void _writeHeader();

    Host::Loopback* mSpeaker;   // the game owns it
    std::ofstream mFile;
    double mSeconds = 0;
    std::uint32_t mFrames = 0;   // frames written so far
};
