#pragma once

namespace Baker {

// For all baked sounds and music.
constexpr double kRate = 32000;        // samples per second
constexpr float kMusicQuality = .4f;   // of Vorbis, from 0 to 1; higher makes the game larger

}
