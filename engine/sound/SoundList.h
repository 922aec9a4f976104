#pragma once

#include <string>

namespace Tessaro {

class MusicPlayer;
class SoundLibrary;

// Reads the XML list of all sounds and music. False if there is no such list.
bool readSoundList(const std::string& path, SoundLibrary& library, MusicPlayer& music);

}
