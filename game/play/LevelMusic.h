#pragma once

namespace Tessaro {
class ActionTimeline;
}

namespace Fluvo {

struct LevelDescription;

namespace LevelMusic {

// Fades in the music from silence, on a track of the screen's timeline.
void fadeIn(Tessaro::ActionTimeline& timeline, int track);
void stop();

// Plays the music of the location, or of the kind of level. The music of a location changes after some
// tries, whether they were won or lost.
void play(const LevelDescription& level);

int getBackgroundSound(const LevelDescription& level);   // sound group of the location's ambience

}

}
