#pragma once

#include <string>

namespace Tessaro {

class MusicPlayer;
class SoundLibrary;

// Reads the XML list of all sounds and music. Returns false if the list can't be read.
bool readSoundList(const std::string& path, SoundLibrary& library, MusicPlayer& music);

}
