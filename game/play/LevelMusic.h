#pragma once

namespace Fluvo {

struct LevelDescription;

namespace LevelMusic {

// The piece of the location, or of the kind of level. Two levels in a row have the same one, however often
// they are tried.
void play(const LevelDescription& level);

int getAir(const LevelDescription& level);   // the sound of the place itself, under all others

}

}
