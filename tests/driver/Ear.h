#pragma once

#include "host/Sound.h"

#include <fstream>
#include <string>

// Writes what the game plays into stereo WAV files. Music that is playing already isn't heard, only the next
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
    std::uint32_t mFrames = 0;   // written so far
};
