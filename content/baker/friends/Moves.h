#pragma once

#include <map>
#include <sstream>
#include <string>
#include <vector>

namespace Baker {

// How a part differs from the drawing: it is scaled, then turned, both about its own pivot, then shifted. As
// in the drawing, y points down, and degrees are clockwise.
struct Pose {
    double degrees = 0;
    double x = 0, y = 0;
    double scaleX = 1, scaleY = 1;

    bool operator==(const Pose&) const = default;
};

struct PoseKey {
    double time;
    Pose pose;
    int easing;   // towards the next key; the same numbers as in the game's curves
};

// From `time` on, these hidden parts are visible, and no others.
struct Shown {
    double time;
    std::vector<std::string> parts;
};

struct Movement {
    std::string name;
    double length = 0;
    bool loops = false;
    std::map<std::string, std::vector<PoseKey>> parts;   // each has keys from 0 to the length
    std::vector<Shown> shown;                            // the first one is at 0
    double size = 1;                                     // scale of the whole friend
    double x = 0, y = 0;                                 // position of the whole friend
};

// A skeleton that the game uses: its scale in the game, and the position of the point between its feet.
struct Figure {
    std::string name;
    double scale = 1;
    double x = 0, y = 0;
};

// A movement that a sprite shows as a flip-book.
struct Film {
    std::string sprite;
    std::string animation;
    double framesPerSecond = 0;
    std::string movement;
    double seconds = 0;              // 0: the whole movement
    std::vector<std::string> seen;   // visible parts, with those attached to them
};

struct Moves {
    std::vector<Figure> figures;
    std::vector<Film> films;
    std::vector<Movement> movements;
};

// Reads "-11° (-9,-2) ×1.1,.9". Each of the three may be missing.
Pose readPose(std::istringstream& words);
int easingOf(const std::string& words);   // "cubic in-out"

// Reads a ".moves" file; content/friends.md explains how to write it. Throws an exception that says which
// line is wrong.
Moves readMoves(const std::string& text);

}
