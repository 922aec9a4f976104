#pragma once

#include "content/baker/friends/Moves.h"
#include "content/baker/sound/Words.h"

#include <string>
#include <vector>

namespace Baker {

// A change of a thing, from one moment to another or at once.
struct StageRow {
    double from, to;   // seconds; equal if it changes at once
    int easing;
    Pose pose;
    double opacity;
    double length;   // how much of its growing lines is drawn, in units
};

// A movement that a thing plays from `time` on.
struct StagePlay {
    double time;
    std::string movement;
    double start = 0;   // seconds of the movement that are skipped
    bool isStill = false;

    double secondOf(const Movement& movement, double now) const;
};

// A thing on the stage: an element of the film's drawing, or a friend, for whom that drawing has an empty
// element.
struct StageThing {
    std::string id;
    std::string friendPath;   // "Fluvo/Friends/gubbo"; empty for a drawing
    double x = 0, y = 0;      // where a friend stands
    double scale = 1;
    std::vector<std::string> only;      // visible parts, with those attached to them; empty: all
    std::vector<std::string> without;   // the invisible parts
    std::vector<StageRow> rows;
    std::vector<StagePlay> plays;

    StageRow at(double time) const;                // its state at this time
    const StagePlay* playing(double time) const;   // null if it plays nothing
};

// A film's script; content/films.md explains how to write it.
struct FilmScript {
    explicit FilmScript(const std::string& text);   // throws an exception that says which line is wrong

    struct SoundCue {
        std::vector<double> times;
        std::string name;
        double end = -1;   // the second at which it is cut off; below 0: never
        double gain = 0;   // decibels
        double speed = 1;
    };

    double seconds = 0;
    double repeatsFrom = 0;
    StageThing camera;   // the pose is the upper left corner of the view, and scaleX its width
    std::vector<StageThing> things;
    std::vector<SoundCue> sounds;
    Moves moves;   // movements of whole things; each has a single part, called "thing"
};

}
