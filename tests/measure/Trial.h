#pragma once

#include "tests/driver/Launch.h"

#include <cstdint>
#include <string>
#include <vector>

class Player;

// The result of one attempt at a level.
struct Trial {
    enum End { Open, Lost, Won };   // Open: neither lost nor won, and nothing moves any more

    static Trial play(Player& player, const Launch::Level& level, const std::vector<std::string>& lines,
                      std::uint64_t seed);

    std::string print() const;   // "won 3d 12s", "lost 0d 9s LOST_TIME"

    End end = Open;
    int ducks = 0, ducksThere = 0, ducksLost = 0;
    double seconds = 0;
    bool isDoubtful = false;   // at some time, the game wasn't sure that the level could be won
    bool wasWorried = false;   // the friend worried that the level can't be won any more
    std::string loss;          // the reason that the player is told
    std::string remark;        // the last one that appeared before the end
};
