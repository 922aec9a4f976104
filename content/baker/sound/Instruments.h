#pragma once

#include "content/baker/sound/Layer.h"

namespace Baker {

// A recipe: a line without indentation, and the indented lines below it.
struct Recipe {
    Line head;
    std::vector<std::string> layers;
    std::string text;

    const std::string& name() const { return head.words.at(0); }
};

std::vector<Recipe> readRecipes(const std::string& file, const std::string& section);

// The notes of bars such as "D5 - . A4 F#4+D4!". All steps are equally long. "-" holds the note before it,
// "." is a rest, and "+" joins notes that sound together.
class Melody {
public:
    struct Played {
        double start, end;                  // in the unit of addBar()'s `start`
        std::vector<std::string> pitches;   // "D5"; "x2", twice the note asked for; "x", a hit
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
    // The frequency of a word such as "D5" or "x2", where x stands for `asked`.
    static double pitch(const std::string& word, double asked);

private:
    struct Instrument {
        double gain;
        std::vector<Layer> layers;
    };
    std::map<std::string, Instrument> mAll;
};

}
