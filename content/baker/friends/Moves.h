#pragma once

#include <map>
#include <sstream>
#include <string>
#include <vector>

namespace Baker {

// How far a part is from where it is drawn: scaled, then turned, both about its own pivot, then shifted. All
// that as the drawing counts: y down, degrees with the clock.
struct Pose {
    double degrees = 0;
    double x = 0, y = 0;
    double scaleX = 1, scaleY = 1;

    bool operator==(const Pose&) const = default;
};

// The numbers by which the game's curves know their easings.
struct PoseKey {
    double time;
    Pose pose;
    int easing;   // on the way to the next key
};

// From `time` on these hidden parts are seen.
struct Shown {
    double time;
    std::vector<std::string> parts;
};

struct Movement {
    std::string name;
    double length = 0;
    bool loops = false;
    std::map<std::string, std::vector<PoseKey>> parts;   // each from 0 to the length
    std::vector<Shown> shown;                            // the first one is at 0
    double size = 1;                                     // of the whole friend
    double x = 0, y = 0;                                 // and where he is then
};

// A skeleton that the game asks for: how large it is drawn there, and where the ground between the feet lies.
struct Figure {
    std::string name;
    double scale = 1;
    double x = 0, y = 0;
};

// A movement as a flip-book of a sprite: what it shows, or for how many seconds.
struct Film {
    std::string sprite;
    std::string animation;
    double framesPerSecond = 0;
    std::string movement;
    double seconds = 0;              // 0 for all of it
    std::vector<std::string> seen;   // parts, with all that hangs on them
};

struct Moves {
    std::vector<Figure> figures;
    std::vector<Film> films;
    std::vector<Movement> movements;
};

// "-11° (-9,-2) ×1.1,.9", any of them.
Pose readPose(std::istringstream& words);
int easingOf(const std::string& words);   // "cubic in-out"

// Reads a ".moves" file; content/friends.md tells how it is written. Throws with the line that is wrong.
Moves readMoves(const std::string& text);

}
