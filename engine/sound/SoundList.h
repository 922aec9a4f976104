#pragma once

#include <string>

namespace Tessaro {

class MusicPlayer;
class SoundLibrary;

// Reads the XML list that says which sounds and which music there are, by number.
bool readSoundList(const std::string& path, SoundLibrary& library, MusicPlayer& music);

}
