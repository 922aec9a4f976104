#pragma once

#include "content/baker/friends/Moves.h"
#include "content/baker/sound/Words.h"

#include <string>
#include <vector>

namespace Baker {

// How something is on its way, or stands from a second on.
struct StageRow {
    double from, to;   // seconds; the same for what happens at once
    int easing;
    Pose pose;
    double opacity;
    double length;   // of the drawn lines that are seen, in units
};

// The movement that it plays from a second on, or nothing.
struct StagePlay {
    double time;
    std::string movement;
    double start = 0;   // second of the movement
    bool isStill = false;

    double secondOf(const Movement& movement, double now) const;
};

// Something on the stage: an element of the film's drawing, or a friend in its place.
struct StageThing {
    std::string id;
    std::string friendPath;   // "Fluvo/Friends/gubbo"; empty for a drawing
    double x = 0, y = 0;      // where a friend stands
    double scale = 1;
    std::vector<std::string> only;      // parts that are seen, with all that hangs on them
    std::vector<std::string> without;   // parts that aren't
    std::vector<StageRow> rows;
    std::vector<StagePlay> plays;

    StageRow at(double time) const;                // where it is then
    const StagePlay* playing(double time) const;   // null when it plays nothing
};

// content/films.md tells how it is written.
struct FilmScript {
    explicit FilmScript(const std::string& text);   // throws with the line that is wrong

    struct SoundCue {
        std::vector<double> times;
        std::string name;
        double end = -1;   // second at which it is cut off; below 0 for never
        double gain = 0;   // decibels
        double speed = 1;
    };

    double seconds = 0;
    double repeatsFrom = 0;
    StageThing camera;   // its pose: the upper left corner, and the width as the scale
    std::vector<StageThing> things;
    std::vector<SoundCue> sounds;
    Moves moves;   // of things, as a part "thing"
};

}
