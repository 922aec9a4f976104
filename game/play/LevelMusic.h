#pragma once

namespace Fluvo {

struct LevelDescription;

namespace LevelMusic {

// The piece of the location, or of the kind of level. Levels in a row keep the same one for a while.
void play(const LevelDescription& level);

}

}
