/*
 * Makes up strokes from a seed, plays them as trials and counts how they end. The seed decides
 * both the strokes and the randomness of the trial, so the number that is printed with a win is
 * enough to repeat it. Wins are printed as they happen; the other attempts are only counted by
 * reason and listed in the last line.
 */
#include "tests/measure/Scribbles.h"

#include "engine/core/Random.h"
#include "tests/measure/Trial.h"

#include <cstdio>
#include <map>

namespace {

template <typename... Values> std::string print(const char* format, Values... values) {
    char text[64];
    std::snprintf(text, sizeof text, format, values...);
    return text;
}

std::string stroke(Tessaro::Random& chance, int corners) {
    std::string line = print("stroke %.1f", chance.between(0.5f, 1.5f));
    for (int i = 0; i < corners; ++i) {
        // Drawn in its own statement, because the order in which a call's arguments are evaluated
        // isn't fixed, and x and y could change places.
        const float x = chance.between(0.05f, 0.95f);
        line += print("  %.2f %.2f", x, chance.between(0.18f, 0.92f));
    }
    return line;
}

// The seeds take turns: a zigzag that is repeated, one straight stroke, a few bent strokes, and many.
std::vector<std::string> scribbleLines(std::uint64_t seed) {
    Tessaro::Random chance(seed);
    if (seed % 4 == 0) {
        const std::string zigzag = stroke(chance, 6 + chance.below(4));
        return {zigzag, "step 1", zigzag};
    }
    // Seed 5 gives one stroke, seed 6 gives 2 + below(3), and seed 7 gives 8 + below(23).
    const int count = seed % 4 == 1 ? 1 : seed % 4 == 2 ? 2 + chance.below(3) : 8 + chance.below(23);
    std::vector<std::string> lines;
    for (int i = 0; i < count; ++i) {
        // A single stroke has two corners, which makes it straight.
        lines.push_back(stroke(chance, count == 1 ? 2 : 2 + chance.below(3)));
        lines.push_back(print("step %.1f", chance.between(0.2f, 2)));
    }
    return lines;
}

}

void scribble(Player& player, const Launch::Level& level, int attempts) {
    int wins = 0, perfect = 0;
    std::map<std::string, int> others;
    for (int seed = 1; seed <= attempts; ++seed) {
        const std::vector<std::string> lines = scribbleLines(std::uint64_t(seed));
        const Trial trial = Trial::play(player, level, lines, std::uint64_t(seed));
        if (trial.end != Trial::Won) {
            // Open attempts are grouped by their last remark, lost ones by the reason of the loss.
            const std::string why = trial.end == Trial::Lost ? trial.loss : "open " + trial.remark;
            ++others[why];
            continue;
        }
        ++wins;
        perfect += trial.ducks == trial.ducksThere;
        std::printf("  %s, by seed %d:\n", trial.print().c_str(), seed);
        for (const std::string& line : lines)
            std::printf("    %s\n", line.c_str());
    }
    std::printf("  %d of %d scribbles win, %d with all ducks. The others:", wins, attempts, perfect);
    for (const auto& [why, count] : others)
        std::printf(" %d %s;", count, why.c_str());
    std::puts("");
}
