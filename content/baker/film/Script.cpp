/*
 * Parses the script of a film and tells the state of its things at any second. Reading has two
 * stages: the lines are first sorted into sections, with the rows of the camera and of each thing
 * kept as drafts, and then the drafts are put in order of time and turned into rows. The second
 * stage needs that order, as a row takes over what the rows before it have led to. Afterwards, the
 * state at a time is worked out by going through the rows from the start.
 */
#include "content/baker/film/Script.h"
#include "content/baker/Number.h"

#include "content/baker/friends/Moment.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <sstream>
#include <stdexcept>

namespace Baker {

namespace {

constexpr double kWhole = 100000;   // in units; longer than any drawn line, so that all of it is visible

std::vector<std::string> wordsOf(const std::string& text) {
    std::istringstream stream(text);
    std::vector<std::string> words;
    for (std::string word; stream >> word;)
        words.push_back(word);
    return words;
}

std::string joined(const std::vector<std::string>& words, std::size_t first) {
    std::string text;
    for (std::size_t i = first; i < words.size(); ++i)
        text += (i > first ? " " : "") + words[i];
    return text;
}

// "gubbo is Friends/gubbo at 450,694 ×1.1 without organ, shadow"
StageThing readThing(const std::vector<std::string>& words) {
    StageThing thing;
    thing.id = words.at(0);
    // The list that plain words go to: null until "only" or "without" comes up, so that a stray
    // word before them is an error.
    std::vector<std::string>* parts = nullptr;
    for (std::size_t i = 1; i < words.size(); ++i) {
        const std::string& word = words[i];
        if (word == "is") {
            thing.friendPath = "Fluvo/" + words.at(++i);
        } else if (word == "at") {
            if (std::sscanf(words.at(++i).c_str(), "%lf,%lf", &thing.x, &thing.y) != 2)
                throw std::runtime_error("no place: " + words[i]);
        } else if (std::sscanf(word.c_str(), "×%lf", &thing.scale) == 1) {
        } else if (word == "only" || word == "without") {
            parts = word == "only" ? &thing.only : &thing.without;
        } else if (parts) {
            // Drops the comma of a list: "organ," becomes "organ".
            parts->push_back(word.substr(0, word.find(',')));
        } else {
            throw std::runtime_error("unknown word " + word);
        }
    }
    return thing;
}

// What happens at one time of a row. `what` is the text after the colon, which addRow() parses.
struct Draft {
    double from, to;
    int easing;
    std::string what;
};

// "1.1~1.5 quadratic in: (0,-60) 12° 40%; plays happy from .3". A row that begins with "2,5:"
// happens twice, at 2 and at 5 seconds.
void readRow(const std::string& line, std::vector<Draft>& drafts) {
    const std::size_t colon = line.find(':');
    const std::vector<std::string> head = wordsOf(line.substr(0, colon));
    if (colon == std::string::npos || head.empty())
        throw std::runtime_error("a row is a second, a colon, and what happens");
    const int easing = head.size() > 1 ? easingOf(joined(head, 1)) : 0;
    // Each of the times gets its own draft with the same easing and text, so "2,5:" gives two.
    for (const std::string& times : split(head[0], ',')) {
        Draft draft{0, 0, easing, line.substr(colon + 1)};
        const int count = std::sscanf(times.c_str(), "%lf~%lf", &draft.from, &draft.to);
        if (count < 1)
            throw std::runtime_error("no second: " + times);
        // A single second makes a row without duration, a sudden change.
        draft.to = count == 2 ? draft.to : draft.from;
        drafts.push_back(draft);
    }
}

void readPlay(const std::vector<std::string>& words, double time, StageThing& thing) {
    // The movement starts at the beginning of the row, while "from" sets the second within the
    // movement where it enters.
    StagePlay play{time, words.at(1)};
    for (std::size_t i = 2; i < words.size(); ++i)
        if (words[i] == "from")
            play.start = readNumber(words.at(++i));
        else if (words[i] == "still")
            play.isStill = true;
        else
            throw std::runtime_error("unknown word " + words[i]);
    thing.plays.push_back(play);
}

// Values that the row doesn't mention stay as they are when it begins.
void addRow(const Draft& draft, StageThing& thing) {
    // Takes the state that the earlier rows give at this second, so they must have been added
    // already. If a fade from 0% to 100% is halfway then, a row that doesn't mention opacity keeps
    // 50%.
    StageRow row = thing.at(draft.from);
    row.from = draft.from;
    row.to = draft.to;
    row.easing = draft.easing;
    std::string pose;
    for (const std::string& entry : split(draft.what, ';')) {
        const std::vector<std::string> words = wordsOf(entry);
        if (!words.empty() && words[0] == "plays") {
            readPlay(words, draft.from, thing);
            continue;
        }
        for (std::size_t i = 0; i < words.size(); ++i) {
            const std::string& word = words[i];
            if (word == "gone" || word == "here")
                row.opacity = word == "here";
            else if (word.ends_with("%"))
                row.opacity = readNumber(word) / 100;
            else if (word == "home")
                row.pose = {};
            else if (word == "long")
                row.length = readNumber(words.at(++i));
            else if (std::sscanf(word.c_str(), "%lf,%lf", &row.pose.x, &row.pose.y) == 2)   // of the camera
                row.pose.scaleX = readNumber(words.at(++i));
            else
                pose += word + ' ';
        }
    }
    // The pose words describe a complete pose: nothing of the earlier one is kept, and "home" in
    // the same row has no effect.
    if (!pose.empty()) {
        std::istringstream words(pose);
        row.pose = readPose(words);
    }
    thing.rows.push_back(row);
}

void addRows(std::vector<Draft> drafts, StageThing& thing) {
    // Rows may be written in any order, but addRow(), at() and playing() rely on rising times.
    // Rows of the same second keep their order in the script, so the later one wins.
    std::stable_sort(drafts.begin(), drafts.end(),
                     [](const Draft& a, const Draft& b) { return a.from < b.from; });
    for (const Draft& draft : drafts)
        try {
            addRow(draft, thing);
        } catch (const std::exception& error) {
            throw std::runtime_error(thing.id + ", " + draft.what + ": " + error.what());
        }
}

// "7.3,7.6,7.8 pour-1 to=8 gain=-3 speed=1.2"
FilmScript::SoundCue readSound(const std::string& text) {
    const Line line(text);
    FilmScript::SoundCue cue;
    for (const std::string& time : split(line.words.at(0), ','))
        cue.times.push_back(readNumber(time));
    cue.name = line.words.at(1);
    // -1 stands for no end: mix() lets such a sound run out, or a loop go on to the end of the
    // track.
    cue.end = line.number("to", -1);
    cue.gain = line.number("gain", 0);
    cue.speed = line.number("speed", 1);
    return cue;
}

}

double StagePlay::secondOf(const Movement& played, double now) const {
    // A still play stays at its start. Otherwise, a loop of 2 seconds that began at second 5 from
    // .3 is at 4.3 at second 9, which wraps to .3; without looping it would stop at 2.
    const double second = start + (isStill ? 0 : now - time);
    return played.loops ? std::fmod(second, played.length) : std::min(second, played.length);
}

StageRow StageThing::at(double time) const {
    // Before its first row, a thing is in its plain pose, fully opaque and drawn at its whole
    // length.
    StageRow now{0, 0, 0, {}, 1, kWhole};
    for (const StageRow& row : rows) {
        if (row.from > time)
            break;
        // A row without duration counts as done at once, which also avoids dividing by zero.
        // Halfway through 1~1.5, at 1.25, the share is .5.
        const double share = row.to > row.from ? (time - row.from) / (row.to - row.from) : 1;
        // Easing the way from 0 to 1 once gives a single factor for pose, opacity and length, so
        // they move in step. The pose is then blended with easing 0, that of a row which names
        // none, so the easing isn't applied twice.
        const double way = between({}, {.x = 1}, share, row.easing).x;
        now.pose = between(now.pose, row.pose, way, 0);
        now.opacity += (row.opacity - now.opacity) * way;
        now.length += (row.length - now.length) * way;
    }
    return now;
}

const StagePlay* StageThing::playing(double time) const {
    const StagePlay* last = nullptr;
    for (const StagePlay& play : plays)
        if (play.time <= time + 1e-6)
            last = &play;
    return last;
}

FilmScript::FilmScript(const std::string& text) {
    std::string movements;
    std::vector<Draft> ofCamera;
    std::vector<std::vector<Draft>> rows;   // of each thing
    enum { Nothing, Camera, Sound, Thing, Move } section = Nothing;
    std::istringstream lines(text);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        // Rows are told from headings by their leading space, so this must be checked on the raw
        // line.
        const bool isRow = line.starts_with(" ");
        line = line.substr(0, line.find('#'));
        const std::vector<std::string> words = wordsOf(line);
        if (words.empty())
            continue;
        try {
            if (!isRow && words[0] == "film") {
                seconds = readNumber(words.at(1));
                // Without a fourth word, the film repeats from its end, which means no repeat at
                // all.
                repeatsFrom = words.size() > 3 ? readNumber(words[3]) : seconds;
            } else if (!isRow && words[0] == "camera") {
                section = Camera;
            } else if (!isRow && words[0] == "sound") {
                section = Sound;
            } else if (!isRow && words.size() > 1 && std::isdigit(words[1][0])) {
                section = Move;
                movements += line + "\n";
            } else if (!isRow) {
                section = Thing;
                things.push_back(readThing(words));
                // Keeps rows parallel to things: the drafts at an index belong to the thing at
                // that index.
                rows.emplace_back();
            } else if (section == Move) {
                movements += line + "\n";
            } else if (section == Sound) {
                sounds.push_back(readSound(line));
            } else if (section == Camera) {
                readRow(line, ofCamera);
            } else {
                readRow(line, rows.back());
            }
        } catch (const std::exception& error) {
            throw std::runtime_error("line " + std::to_string(number) + ": " + error.what());
        }
    }
    addRows(ofCamera, camera);
    for (std::size_t i = 0; i < things.size(); ++i)
        addRows(rows[i], things[i]);
    // The movements were gathered as text, without their comments, and are parsed together once
    // all lines are read.
    moves = readMoves(movements);
    if (seconds <= 0 || camera.rows.empty())
        throw std::runtime_error("a film needs its seconds and a camera");
}

}
