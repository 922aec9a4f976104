/*
 * Collects what a test knows about a level from a .plan file and its neighbours. The stem of the
 * plan's name leads to the .hint and .wrong files, and the part before its first dot leads to the
 * level and, for a challenge, to the everyday plan. The remarks are evaluated before the strokes
 * are stored, because withoutRemarks() drops them.
 */
#include "tests/driver/Plan.h"

#include "tests/driver/Player.h"

#include <filesystem>
#include <fstream>
#include <sstream>

namespace {

std::vector<std::string> readLines(const std::filesystem::path& path) {
    std::ifstream file(path);
    if (!file)
        throw Failure("can't read " + path.string());
    std::vector<std::string> lines;
    for (std::string line; std::getline(file, line);)
        lines.push_back(line);
    return lines;
}

// Whether the line begins with "# word "; `rest` is what follows.
bool isRemark(const std::string& line, const std::string& word, std::string& rest) {
    // The space at the end keeps a longer word with the same beginning from matching.
    const std::string start = "# " + word + " ";
    if (line.rfind(start, 0) != 0)
        return false;
    rest = line.substr(start.size());
    return true;
}

std::vector<std::string> withoutRemarks(std::vector<std::string> lines) {
    std::erase_if(lines, [](const std::string& line) { return line.empty() || line[0] == '#'; });
    return lines;
}

std::vector<Strokes> readMistakes(const std::filesystem::path& path) {
    std::vector<Strokes> mistakes;
    if (!std::filesystem::exists(path))
        return mistakes;
    bool isNew = true;
    for (const std::string& line : readLines(path)) {
        // The first line of the file, or after an empty line, names a new mistake. So back() has
        // an entry when strokes follow. Later lines with "#" are skipped.
        if (line.empty())
            isNew = true;
        else if (std::exchange(isNew, false))
            mistakes.push_back({line.substr(line.find_first_not_of("# ")), {}});
        else if (line[0] != '#')
            mistakes.back().lines.push_back(line);
    }
    return mistakes;
}

}

Plan Plan::read(const std::string& name) {
    if (!std::filesystem::exists(name))
        throw Failure("there is no " + name);
    // Resolves links, so the neighbours are searched in the folder where the plan really lies.
    const std::filesystem::path path = std::filesystem::canonical(name);
    const std::string stem = path.stem();   // 02_side_trip.melody
    // "02_side_trip.melody" gives "02_side_trip". Without a dot, find() returns npos, and substr()
    // takes the whole stem.
    const std::filesystem::path everyday = path.parent_path() / stem.substr(0, stem.find('.'));

    Plan plan;
    plan.level.name = everyday;
    plan.isOfChallenge = stem.find('.') != std::string::npos;
    const std::vector<std::string> lines = readLines(path);
    for (const std::string& line : lines) {
        std::string rest;
        // If KIND is missing, the second read finds the end of the text and leaves the default
        // "normal" as it is.
        if (isRemark(line, "character", rest))
            std::istringstream(rest) >> plan.level.character >> plan.level.kind;
        else if (isRemark(line, "except", rest))
            plan.exceptions.push_back({rest.substr(0, rest.find(": ")), rest.substr(rest.find(": ") + 2)});
    }
    plan.lines = withoutRemarks(lines);
    const std::filesystem::path hint = std::filesystem::path(path).replace_extension(".hint");
    plan.hintLines = std::filesystem::exists(hint) ? withoutRemarks(readLines(hint)) : plan.lines;
    // A challenge needs the plan of its level: readLines() throws if that is missing.
    if (plan.isOfChallenge)
        plan.everydayLines = withoutRemarks(readLines(everyday.string() + ".plan"));
    plan.mistakes = readMistakes(path.parent_path() / (stem + ".wrong"));
    return plan;
}
