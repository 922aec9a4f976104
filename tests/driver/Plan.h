#pragma once

#include "tests/driver/Launch.h"

#include <string>
#include <vector>

// What one player does in a level: lines of a script, see tests/driver/Script.h.
struct Strokes {
    std::string name;
    std::vector<std::string> lines;
};

// A file beside its level: LEVEL.plan wins it with all ducks, LEVEL.CHALLENGE.plan wins a challenge on the
// same ground. Mistakes that tempt stand in .wrong files of the same names, one after the other: "# name",
// then its strokes. The plan may say
//
//     # character FRIEND [KIND]     as the command "level" has them
//     # except PLAYER: WHY          a promise that the level doesn't keep
//
// LEVEL.hint beside it is for a plan that must wait or be quick: another way, which wins at any pace. Players
// who ask for a hint are shown this one.
struct Plan {
    struct Exception {
        std::string player, why;
    };

    static Plan read(const std::string& path);

    Launch::Level level;
    bool isOfChallenge = false;
    std::vector<std::string> lines;
    std::vector<std::string> hintLines;
    std::vector<std::string> everydayLines;   // of the level, for a challenge
    std::vector<Strokes> mistakes;
    std::vector<Exception> exceptions;
};
