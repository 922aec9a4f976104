/*
 * Reads each command word by word and shifts its coordinates with a generator that is seeded once,
 * so the errors of a command also depend on the commands before it.
 */
#include "tests/measure/Clumsy.h"

#include "engine/core/Random.h"

#include <map>
#include <sstream>

std::vector<std::string> clumsy(const std::vector<std::string>& lines, std::uint64_t seed) {
    constexpr float kOff = 0.015f;   // largest error, as a part of the screen; a finger is 4 times as wide
    const std::map<std::string, int> wordsBefore = {
        {"tap", 0}, {"stroke", 1}, {"down", 1}, {"move", 1}, {"up", 1}};
    Tessaro::Random chance(seed);
    std::vector<std::string> result;
    for (const std::string& line : lines) {
        std::istringstream words(line);
        std::string word;
        words >> word;
        // Without `ate`, the first output would overwrite the command's name.
        std::ostringstream moved(word, std::ios::ate);
        const auto before = wordsBefore.find(word);
        // In "stroke 1 0.5 0.4", word 0 is the duration and stays; words 1 and 2 are shifted.
        for (int i = 0; words >> word; ++i)
            if (before == wordsBefore.end() || i < before->second || word[0] == '#')
                moved << ' ' << word;
            else
                moved << ' ' << std::stof(word) + chance.between(-kOff, kOff);
        result.push_back(moved.str());
    }
    return result;
}
