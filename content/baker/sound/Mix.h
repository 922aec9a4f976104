#pragma once

#include "content/baker/sound/Layer.h"

namespace Baker {

struct Stereo {
    Signal left, right;
};

// What a hall answers to a sound. `seconds` is its reverb time; a ring is run through twice, and the second
// round stays.
Stereo reverb(const Signal& left, const Signal& right, double seconds, bool isRing);

// Takes up to so many decibels from the middle of a loop, where the water of a level sounds.
void makeRoom(Signal& ring, double decibels);

// Loudness in LUFS of all channels together: of the whole, or of the loudest stretch of that many seconds.
double loudness(const std::vector<const Signal*>& channels, double stretch = 0);

// Brings a sound to that loudness, but keeps its peaks below -1 dB.
void level(const std::vector<Signal*>& channels, double lufs, double stretch = 0);

std::string encodeWav(const Signal& mono);
std::string encodeOgg(const Stereo& music);

}
