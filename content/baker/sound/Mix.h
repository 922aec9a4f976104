#pragma once

#include "content/baker/sound/Layer.h"

namespace Baker {

struct Stereo {
    Signal left, right;
};

// The reverb of a sound, without the sound itself. `seconds` is the reverb time. A ring (a loop) is processed
// twice and only the second result is used, so that the reverb of its end is heard at its start.
Stereo reverb(const Signal& left, const Signal& right, double seconds, bool isRing);

// Lowers the middle frequencies of a loop by up to `decibels`, so that the music doesn't drown out the sound
// of water.
void makeRoom(Signal& ring, double decibels);

// Loudness in LUFS of all channels together: of the whole sound, or of its loudest `stretch` seconds.
double loudness(const std::vector<const Signal*>& channels, double stretch = 0);

// Brings a sound to this loudness, but keeps its peaks below -1 dB.
void level(const std::vector<Signal*>& channels, double lufs, double stretch = 0);

std::string encodeWav(const Signal& mono);
std::string encodeOgg(const Stereo& music);

}
