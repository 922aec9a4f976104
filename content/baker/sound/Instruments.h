#pragma once

#include "content/baker/sound/Layer.h"

namespace Baker {

// A recipe in its file: the line at the margin and the indented ones below it.
struct Recipe {
    Line head;
    std::vector<std::string> layers;
    std::string text;

    const std::string& name() const { return head.words.at(0); }
};

std::vector<Recipe> readRecipes(const std::string& file, const std::string& section);

// Notes as a bar writes them: "D5 - . A4 F#4+D4!": equal steps, "-" holds on, "." rests, "+" sounds together.
class Melody {
public:
    struct Played {
        double start, end;                  // in the bar's own unit
        std::vector<std::string> pitches;   // "D5"; "x2", of the note asked for; "x", a hit
        double decibels;                    // "!" is louder, "," softer
        bool isFirst, isBetweenBeats;
    };

    void addBar(const std::vector<std::string>& steps, double start, double beats);
    const std::vector<Played>& notes() const { return mNotes; }

private:
    std::vector<Played> mNotes;
};

class Instruments {
public:
    explicit Instruments(const std::string& file);

    void play(const std::string& name, Tape& tape, double at, const Note& note, Chance& chance) const;
    // The frequency of a word of a melody, when `asked` is the note asked for.
    static double pitch(const std::string& word, double asked);

private:
    struct Instrument {
        double gain;
        std::vector<Layer> layers;
    };
    std::map<std::string, Instrument> mAll;
};

}
