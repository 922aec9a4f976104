#pragma once

namespace Tessaro {
class ActionTimeline;
}

namespace Fluvo {

struct LevelDescription;

namespace LevelMusic {

// It rises out of silence with the level's first picture, on a track of the screen's timeline.
void fadeIn(Tessaro::ActionTimeline& timeline, int track);
void stop();

// The piece of the location, or of the kind of level. Two levels in a row have the same one, however often
// they are tried.
void play(const LevelDescription& level);

int getAir(const LevelDescription& level);   // the sound of the place itself, under all others

}

}
