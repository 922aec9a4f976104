#pragma once

namespace Baker {

// Of all that is baked to be heard.
constexpr double kRate = 32000;        // samples a second
constexpr float kMusicQuality = .4f;   // of Vorbis, from 0 to 1: the better, the larger the game

}
