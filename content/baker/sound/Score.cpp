// menu.score becomes menu.ogg, a loop without a gap. The instruments are in sounds.recipes beside it.
// content/sound.md explains the words.

#include "content/baker/Number.h"
#include "content/baker/Rules.h"
#include "content/baker/sound/Instruments.h"
#include "content/baker/sound/Mix.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <sstream>
#include <stdexcept>

namespace Baker {

namespace {

struct Bar {
    std::vector<std::string> steps;
    double decibels;   // volume of the bar's row
};

struct Track {
    Line head;
    std::vector<Bar> bars;

    const std::string& name() const { return head.words.at(1); }
    const std::string& instrument() const { return head.words.at(2); }
};

struct Score {
    std::map<std::string, double> settings = {{"tempo", 100}, {"beats", 4}, {"bars", 0},
                                              {"swing", 0},   {"room", 1},  {"water", 0}};
    std::vector<Track> tracks;

    double operator[](const std::string& setting) const { return settings.at(setting); }
};

// Reads what is between two "|". "%" repeats the bar before it, "%8" the one eight bars before.
Bar readBar(const std::vector<std::string>& steps, const std::vector<Bar>& before, double decibels) {
    if (steps.size() != 1 || !steps[0].starts_with("%"))
        return {steps, decibels};
    const std::size_t back = steps[0] == "%" ? 1 : std::size_t(std::max(readNumber(steps[0].substr(1)), 0.0));
    if (back == 0 || back > before.size())
        throw std::runtime_error("no bar for " + steps[0]);
    return {before[before.size() - back].steps, decibels};
}

constexpr int kDeepest = 8;   // how many scores may each be like the next one

// A score may begin with "like menu.score". It then contains only the differences from that score: settings,
// tracks to leave out ("without lead song"), and tracks. A track without bars has those of the other score's
// track with the same name.
void read(const std::string& text, const Source& source, Score& score, int depth = 0) {
    std::istringstream lines(text);
    Track* track = nullptr;
    bool hasOwnBars = true;
    for (std::string row; std::getline(lines, row);) {
        const Line line(row);
        if (line.words.empty())
            continue;
        const std::string& word = line.words[0];
        if (word == "like") {
            const std::string other = source.neighbour(line.words.at(1));
            if (other.empty() || depth == kDeepest)
                throw std::runtime_error("no score " + line.words[1] + ", or it is like this one");
            read(other, source, score, depth + 1);
        } else if (word == "without") {
            std::erase_if(score.tracks, [&](const Track& t) {
                return std::find(line.words.begin() + 1, line.words.end(), t.name()) != line.words.end();
            });
        } else if (word == "track") {
            const auto namesake = std::find_if(score.tracks.begin(), score.tracks.end(),
                                               [&](const Track& t) { return t.name() == line.words.at(1); });
            track = namesake == score.tracks.end() ? &score.tracks.emplace_back(Track{line, {}}) : &*namesake;
            track->head = line;
            hasOwnBars = false;
        } else if (word == "|" || (line.words.size() > 1 && line.words[1] == "|")) {
            if (!track)
                throw std::runtime_error("bars before the first track");
            if (!hasOwnBars)
                track->bars.clear();
            hasOwnBars = true;
            const bool isMarked = word != "|";   // "-6 | A4 - B4 |": a row 6 dB softer
            const double decibels = isMarked ? readNumber(word) : 0;
            std::vector<std::string> steps;
            for (std::size_t i = isMarked ? 2 : 1; i < line.words.size(); ++i) {
                if (line.words[i] != "|") {
                    steps.push_back(line.words[i]);
                } else {
                    track->bars.push_back(readBar(steps, track->bars, decibels));
                    steps.clear();
                }
            }
        } else if (score.settings.count(word)) {
            score.settings[word] = readNumber(line.words.at(1));
        } else {
            throw std::runtime_error("unknown word " + word);
        }
    }
}

// Returns when a note is played, in beats. Swing delays the middle of each beat, and other notes in
// proportion.
double swung(double beats, double swing) {
    const double whole = std::floor(beats), part = beats - whole, middle = .5 * (1 + swing);
    return whole + (part < .5 ? part * middle / .5 : middle + (part - .5) * (1 - middle) / .5);
}

// Notes are a little late and never equally loud, so that the music doesn't sound like a machine.
Tape perform(const Track& track, const Score& score, const Instruments& instruments, Chance& chance) {
    const double beat = 60 / score["tempo"], beats = score["beats"];
    Tape tape(score["bars"] * beats * beat);
    if (track.bars.size() != std::size_t(score["bars"]))
        throw std::runtime_error("track " + track.name() + " has " + std::to_string(track.bars.size()) +
                                 " bars");
    Melody melody;
    for (std::size_t i = 0; i < track.bars.size(); ++i)
        melody.addBar(track.bars[i].steps, double(i) * beats, beats);
    const double gain = track.head.number("gain", 0), held = track.head.number("len", .95);
    const double roll = track.head.number("roll", 0);
    const double shift = std::exp2(track.head.number("shift", 0) / 12);
    for (const Melody::Played& note : melody.notes()) {
        const Bar& bar = track.bars[std::size_t(note.start / beats + 1e-9)];
        const double swing = bar.steps.size() % 3 == 0 ? 0 : score["swing"];
        const double start = swung(note.start, swing) * beat, end = swung(note.end, swing) * beat;
        const double accent = note.isFirst ? 1 : note.isBetweenBeats ? -1.5 : 0;
        double rolled = 0;   // seconds by which the next note of the chord starts later
        for (const std::string& pitch : note.pitches) {
            const double late = chance.between(0, .012), loud = chance.between(-.8, .8);
            instruments.play(track.instrument(), tape, start + late + rolled,
                             {Instruments::pitch(pitch, 0) * shift, (end - start) * held,
                              gain + bar.decibels + note.decibels + accent + loud},
                             chance);
            rolled += roll;
        }
    }
    return tape;
}

// Adds a signal to a ring, `delay` seconds later, from a place between left (-1) and right (1).
void place(Stereo& stereo, const Signal& signal, double pan, double volume, double delay) {
    const double left = volume * std::numbers::sqrt2 * std::cos((pan + 1) * std::numbers::pi / 4);
    const double right = volume * std::numbers::sqrt2 * std::sin((pan + 1) * std::numbers::pi / 4);
    const std::size_t shift = std::size_t(std::lround(delay * kRate));
    for (std::size_t i = 0; i < signal.size(); ++i) {
        const std::size_t there = (i + shift) % signal.size();
        stereo.left[there] += float(signal[i] * left);
        stereo.right[there] += float(signal[i] * right);
    }
}

Stereo perform(const Score& score, const Instruments& instruments, const std::string& name) {
    const std::size_t length = Tape(score["bars"] * score["beats"] * 60 / score["tempo"]).signal.size();
    Stereo dry{Signal(length), Signal(length)}, wet = dry;
    for (const Track& track : score.tracks) {
        Chance chance(name + track.name());
        const Tape tape = perform(track, score, instruments, chance);
        const double pan = track.head.number("pan", 0), room = track.head.number("room", .3);
        place(dry, tape.signal, pan, 1, 0);
        place(wet, tape.signal, pan, room, 0);
        double echo = track.head.number("echo", 0);
        for (int i = 1; i <= 4 && echo > 0; ++i, echo *= .45) {
            const double side = i % 2 ? .7 : -.7, delay = i * .75 * 60 / score["tempo"];
            place(dry, tape.signal, side, echo, delay);
            place(wet, tape.signal, side, echo * room, delay);
        }
    }
    const Stereo hall = reverb(wet.left, wet.right, score["room"], true);
    for (std::size_t i = 0; i < length; ++i) {
        dry.left[i] += hall.left[i];
        dry.right[i] += hall.right[i];
    }
    if (score["water"] > 0)
        for (Signal* side : {&dry.left, &dry.right})
            makeRoom(*side, score["water"]);
    level({&dry.left, &dry.right}, -20);
    // The file begins a moment before the first note, because the encoder blurs what comes at its very start.
    for (Signal* side : {&dry.left, &dry.right})
        std::rotate(side->begin(), side->end() - std::ptrdiff_t(.05 * kRate), side->end());
    return dry;
}

// Returns the text of a score and of all scores that it is like, directly or indirectly.
std::string textsOf(const std::string& score, const Source& source, int depth = 0) {
    std::string texts = score;
    std::istringstream lines(score);
    for (std::string row; depth < kDeepest && std::getline(lines, row);)
        if (const Line line(row); line.words.size() > 1 && line.words[0] == "like")
            texts += textsOf(source.neighbour(line.words[1]), source, depth + 1);
    return texts;
}

}

void bakeMusic(const Source& source, std::vector<Task>& tasks) {
    const std::string recipes = source.neighbour("sounds.recipes");
    std::string ingredients = textsOf(source.bytes, source);
    for (const Recipe& recipe : readRecipes(recipes, "instruments"))
        ingredients += recipe.text + "\n";
    tasks.push_back(
        {source.path, ingredients, [source, recipes] {
             Score score;
             read(source.bytes, source, score);
             const std::string path = source.pathWithout(".score");
             return std::vector<File>{{path + ".ogg", encodeOgg(perform(score, Instruments(recipes), path))}};
         }});
}

}
