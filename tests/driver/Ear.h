#pragma once

#include "host/Sound.h"

#include <fstream>
#include <string>

// Gives the game a loudspeaker for as long as it runs, and writes down what comes out of it: WAVs with left
// and right. Music is heard from the next piece on.
class Ear {
public:
    Ear();
    ~Ear();
    Ear(const Ear&) = delete;

    void writeTo(const std::string& path);   // "" for nowhere
    void listen(double seconds);

private:
    void _close();
    void _writeHeader();

    Host::Loopback* mSpeaker;   // the game's own
    std::ofstream mFile;
    double mSeconds = 0;
    std::uint32_t mFrames = 0;   // written so far
};
