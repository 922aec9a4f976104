#pragma once

namespace Fluvo::LevelMusic {

// The piece of the location, or of the kind of level. Levels in a row keep the same one for a while.
void play();

}
