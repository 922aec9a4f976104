/*
 * Turns the text of a moves file into figures, films and movements. Each line is read on its own:
 * an indented one becomes a row of the latest movement, and the others start something new.
 * Movements stay drafts, with their rows as written, until the whole text is read, because a later
 * heading can copy an earlier draft. Only then are the rows sorted and turned into a list of keys
 * for each part, which covers the movement from 0 to its length.
 */
#include "content/baker/friends/Moves.h"
#include "content/baker/Number.h"

#include <algorithm>
#include <cstdio>
#include <sstream>
#include <stdexcept>

namespace Baker {

// The numbers are built for `eased` in Moment.cpp, which takes the power from id / 4 and the
// direction from id % 4. That is why 4 and 8 are left out.
int easingOf(const std::string& words) {
    constexpr struct {
        const char* words;
        int id;
    } kEasings[] = {{"linear", 0},       {"quadratic in", 1},   {"quadratic out", 2}, {"quadratic in-out", 3},
                    {"cubic in", 5},     {"cubic out", 6},      {"cubic in-out", 7},  {"quartic in", 9},
                    {"quartic out", 10}, {"quartic in-out", 11}};
    for (const auto& easing : kEasings)
        if (words == easing.words)
            return easing.id;
    throw std::runtime_error("no such easing: " + words);
}

// Reads up to the end of the stream, in any order, and what isn't mentioned keeps its default.
// Spaces divide the words, so "(-9, -2)" throws while "(-9,-2)" is read.
Pose readPose(std::istringstream& words) {
    Pose pose;
    for (std::string word; words >> word;) {
        if (word.ends_with("°")) {
            pose.degrees = readNumber(word);
        } else if (std::sscanf(word.c_str(), "(%lf,%lf)", &pose.x, &pose.y) == 2) {
        } else if (const int found = std::sscanf(word.c_str(), "×%lf,%lf", &pose.scaleX, &pose.scaleY);
                   found > 0) {
            // One number scales both ways: "×1.1" gives 1.1 and 1.1, but "×1.1,.9" gives 1.1 and
            // .9.
            pose.scaleY = found == 1 ? pose.scaleX : pose.scaleY;
        } else {
            throw std::runtime_error("no pose: " + word);
        }
        for (double number : {pose.x, pose.y, pose.scaleX, pose.scaleY})
            checkNumber(number, word);
    }
    return pose;
}

namespace {

// One line of a movement. `easing` is for the way to this row, unlike that of a PoseKey, which is
// for the way from it. `changesShown` tells a row that shows no hidden part from a row that says
// nothing about them.
struct Row {
    double time = 0;
    bool hold = false;
    int easing = 0;
    std::map<std::string, Pose> poses;
    bool changesShown = false;
    std::vector<std::string> shown;
};

// A movement as it is written. `movement.parts` and `movement.shown` stay empty until `finished`
// fills them, so a copied draft brings no old keys along.
struct Draft {
    Movement movement;
    std::string without;   // a part that is left out
    std::vector<Row> rows;
};

std::string trimmed(const std::string& text) {
    const std::size_t first = text.find_first_not_of(" \t"), last = text.find_last_not_of(" \t\r");
    // If the text is just "\r", `last` is npos and the length npos - 0 + 1 wraps to 0, which gives
    // an empty text.
    return first == std::string::npos ? "" : text.substr(first, last - first + 1);
}

// Empty pieces are dropped, so a divider at the end of a line does no harm.
std::vector<std::string> split(const std::string& text, char divider) {
    std::vector<std::string> pieces;
    std::istringstream stream(text);
    for (std::string piece; std::getline(stream, piece, divider);)
        if (piece = trimmed(piece); !piece.empty())
            pieces.push_back(piece);
    return pieces;
}

// "0.5 cubic out: body ×.93,1.11; face -12°; shows eyes-wide"
Row readRow(const std::string& line) {
    // The example above gives time 0.5, easing 6, a pose each for "body" and "face", and
    // "eyes-wide" as the one hidden part to show.
    Row row;
    const std::size_t colon = line.find(':');
    std::istringstream head(line.substr(0, colon));
    std::string way;
    head >> row.time;
    std::getline(head, way);
    way = trimmed(way);
    row.hold = way == "hold";
    row.easing = row.hold || way.empty() ? 0 : easingOf(way);
    // A row may have no colon, as in "0.5 hold".
    if (colon == std::string::npos)
        return row;
    for (const std::string& entry : split(line.substr(colon + 1), ';')) {
        std::istringstream words(entry);
        std::string part, shown;
        words >> part;
        if (part != "shows") {
            // An entry with only the name of a part gives the default pose, which brings the part
            // back to how it is drawn.
            row.poses[part] = readPose(words);
            continue;
        }
        std::getline(words, shown);
        row.changesShown = true;
        // With "as drawn" the list stays empty but the change still counts, so it hides what an
        // earlier row showed.
        if (trimmed(shown) != "as drawn")
            row.shown = split(shown, ',');
    }
    return row;
}

// Expects rows in order of time. The first key is at 0, in the drawn pose unless a row at 0 gives
// another.
std::vector<PoseKey> keysOf(const std::string& part, const Draft& draft) {
    std::vector<PoseKey> keys = {{0, {}, 0}};
    const auto reach = [&keys](double time, const Pose& pose, int easing) {
        // The easing belongs to the way that ends at the new key, so it is stored in the key
        // before it.
        keys.back().easing = easing;
        keys.push_back({time, pose, 0});
    };
    for (const Row& row : draft.rows) {
        const auto pose = row.poses.find(part);
        // A row at 0 replaces the pose of the first key. A second key at 0 would leave no time
        // between the two.
        if (row.time == 0 && pose != row.poses.end())
            keys.front().pose = pose->second;
        else if (row.hold && row.time > keys.back().time)
            reach(row.time, Pose(keys.back().pose), 0);
        else if (pose != row.poses.end())
            reach(row.time, pose->second, row.easing);
    }
    // A part whose last key is too early gets one at the end: a loop returns to its first pose, so
    // that it starts again without a jump, and other movements return to the drawing. In a loop of
    // length 1 with -10° at 0 and 10° at 0.5, the key at 1 has -10°.
    if (keys.back().time < draft.movement.length)
        reach(draft.movement.length, draft.movement.loops ? Pose(keys.front().pose) : Pose(),
              easingOf("quadratic in-out"));
    return keys;
}

Movement finished(Draft draft) {
    Movement& movement = draft.movement;
    // Stable, so rows with the same time stay in the order in which they were written.
    std::stable_sort(draft.rows.begin(), draft.rows.end(),
                     [](const Row& a, const Row& b) { return a.time < b.time; });
    for (const Row& row : draft.rows) {
        if (row.time < 0 || row.time > movement.length)
            throw std::runtime_error(movement.name + " is over before " + std::to_string(row.time));
        for (const auto& [part, pose] : row.poses)
            if (!movement.parts.count(part))
                movement.parts[part] = keysOf(part, draft);
        if (row.changesShown)
            movement.shown.push_back({row.time, row.shown});
    }
    if (!draft.without.empty()) {
        // A scale of 0 makes the part vanish, together with what is attached to it. This replaces
        // any keys that the rows gave it, and there are two because poseAt needs a pair.
        const PoseKey gone = {0, Pose{.scaleX = 0, .scaleY = 0}, 0};
        movement.parts[draft.without] = {gone, {movement.length, gone.pose, 0}};
    }
    // Gives every movement a change at 0, with no hidden parts visible, for users who look for the
    // latest change at some time.
    if (movement.shown.empty() || movement.shown.front().time > 0)
        movement.shown.insert(movement.shown.begin(), Shown{0, {}});
    return movement;
}

// "×1.37 (-11,72)"
template <class T> void readPlace(std::istringstream& words, double& scale, T& place) {
    // Uses the syntax of a pose, but takes only the first scale and ignores degrees. What is
    // missing becomes scale 1 and position 0.
    const Pose pose = readPose(words);
    scale = pose.scaleX;
    place.x = pose.x;
    place.y = pose.y;
}

// "film duck_gubbo DUCK_FULL 24 full .25: full, full-tuft"
Film readFilm(const std::string& line) {
    const std::size_t colon = line.find(':');
    std::istringstream words(line.substr(0, colon));
    std::string word;
    Film film;
    if (!(words >> word >> film.sprite >> film.animation >> film.framesPerSecond >> film.movement) ||
        film.framesPerSecond <= 0 || film.framesPerSecond > 60)
        throw std::runtime_error("a film needs a sprite, an animation, frames a second and a movement");
    // Optional: without it `seconds` stays 0.
    words >> film.seconds;
    if (colon != std::string::npos)
        film.seen = split(line.substr(colon + 1), ',');
    return film;
}

// "tapped 1", "happy 1.5 loops", "result = happy ×.6 without shadow"
Draft readHeading(std::istringstream& words, const std::string& name, const std::vector<Draft>& known) {
    Draft draft;
    std::string word;
    if (!(words >> word))
        throw std::runtime_error(name + " has no length");
    if (word == "=") {
        words >> word;
        // Only headings further up are known, so a movement must come after the one that it
        // copies.
        const auto base = std::find_if(known.begin(), known.end(),
                                       [&](const Draft& other) { return other.movement.name == word; });
        if (base == known.end())
            throw std::runtime_error("no movement: " + word);
        draft = *base;
        std::string place;
        while (words >> word && word != "without")
            place += word + ' ';
        // If there is no "without", the stream has already failed and this leaves the name as it
        // is, so a part that the copied movement leaves out stays out.
        words >> draft.without;
        std::istringstream placeWords(place);
        // Size and position always come from this heading and not from the copied one: without
        // "×.6" the size would be 1.
        readPlace(placeWords, draft.movement.size, draft.movement);
    } else {
        draft.movement.length = readNumber(word);
        draft.movement.loops = bool(words >> word) && word == "loops";
    }
    draft.movement.name = name;
    return draft;
}

}

Moves readMoves(const std::string& text) {
    Moves moves;
    std::vector<Draft> drafts;
    std::istringstream lines(text);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        // Must be checked before trimming, which removes the indentation.
        const bool isRow = line.starts_with(" ") || line.starts_with("\t");
        line = trimmed(line.substr(0, line.find('#')));
        if (line.empty())
            continue;
        try {
            std::istringstream words(line);
            std::string name;
            if (isRow && !drafts.empty()) {
                drafts.back().rows.push_back(readRow(line));
            } else if (words >> name; name == "figure") {
                Figure figure;
                words >> figure.name;
                readPlace(words, figure.scale, figure);
                moves.figures.push_back(figure);
            } else if (name == "film") {
                moves.films.push_back(readFilm(line));
            } else {
                drafts.push_back(readHeading(words, name, drafts));
            }
        } catch (const std::exception& error) {
            throw std::runtime_error("line " + std::to_string(number) + ": " + error.what());
        }
    }
    for (const Draft& draft : drafts)
        moves.movements.push_back(finished(draft));
    return moves;
}

}
