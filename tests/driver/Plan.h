#pragma once

#include "tests/driver/Launch.h"

#include <string>
#include <vector>

// What a player does in a level, as lines of a script. tests/driver/Script.h explains them.
struct Strokes {
    std::string name;
    std::vector<std::string> lines;
};

// A file beside its level. LEVEL.plan wins the level with all ducks; LEVEL.CHALLENGE.plan wins a challenge on
// the same ground. Tempting mistakes are in .wrong files with the same names: each has a line "# name",
// followed by its strokes. The plan may contain
//
//     # character FRIEND [KIND]     as in the command "level"
//     # except PLAYER: WHY          this player of tests/levels may get another result
//
// If a plan works only at a certain pace, LEVEL.hint beside it has another solution, which wins at any pace.
// The game shows that one as the hint.
struct Plan {
    struct Exception {
        std::string player, why;
    };

    static Plan read(const std::string& path);

    Launch::Level level;
    bool isOfChallenge = false;
    std::vector<std::string> lines;
    std::vector<std::string> hintLines;
    std::vector<std::string> everydayLines;   // for a challenge: the plan of its level
    std::vector<Strokes> mistakes;
    std::vector<Exception> exceptions;
};
