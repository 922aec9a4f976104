/*
 * Splits a file of recipes into sections, turns steps into timed notes, and plays notes on
 * instruments made of layers. readRecipes() feeds the constructor of Instruments, which builds the
 * layers once; play() then reuses them for each note. Melody and pitch() know nothing of
 * instruments: a caller takes times from the one and frequencies from the other and hands both to
 * play().
 */
#include "content/baker/sound/Instruments.h"
#include "content/baker/Number.h"

#include <cmath>
#include <sstream>
#include <stdexcept>

namespace Baker {

std::vector<Recipe> readRecipes(const std::string& file, const std::string& section) {
    std::vector<Recipe> recipes;
    std::istringstream lines(file);
    bool isInside = false;
    for (std::string text; std::getline(lines, text);) {
        const Line line(text);
        if (line.words.empty())
            continue;
        if (line.words[0].starts_with("[")) {
            // Any other heading ends the section, and a section may occur twice. Indented lines
            // before the first recipe are skipped.
            isInside = line.words[0] == "[" + section + "]";
        } else if (isInside && !line.isIndented) {
            recipes.push_back({line, {}, text});
        } else if (isInside && !recipes.empty()) {
            recipes.back().layers.push_back(text);
            recipes.back().text += "\n" + text;
        }
    }
    return recipes;
}

void Melody::addBar(const std::vector<std::string>& steps, double start, double beats) {
    const double step = beats / double(steps.size());
    for (std::size_t i = 0; i < steps.size(); ++i) {
        std::string word = steps[i];
        const double place = start + double(i) * step;
        if (word == ".")
            continue;
        if (word == "-") {
            // A hold can cross into a new bar, but after a rest no note ends here and the step
            // stays silent. The tolerance absorbs rounding in the sums of steps.
            if (!mNotes.empty() && std::abs(mNotes.back().end - place) < 1e-6)
                mNotes.back().end += step;
            continue;
        }
        double decibels = 0;
        // Marks add up: "!!" is 6 decibels louder, "," is 4 softer.
        for (; word.ends_with("!") || word.ends_with(","); word.pop_back())
            decibels += word.back() == '!' ? 3 : -4;
        // Four steps in two beats are .5 long, so the second and fourth, at .5 and 1.5, lie
        // between beats.
        const double inBar = place - start;
        mNotes.push_back({place, place + step, split(word, '+'), decibels, i == 0,
                          std::abs(inBar - std::round(inBar)) > 1e-6});
    }
}

Instruments::Instruments(const std::string& file) {
    for (const Recipe& recipe : readRecipes(file, "instruments")) {
        Instrument& instrument = mAll[recipe.name()];
        instrument.gain = recipe.head.number("gain", 0);
        for (const std::string& text : recipe.layers)
            instrument.layers.emplace_back(Line(text));
    }
}

void Instruments::play(const std::string& name, Tape& tape, double at, const Note& note,
                       Chance& chance) const {
    const auto found = mAll.find(name);
    if (found == mAll.end())
        throw std::runtime_error("no instrument " + name);
    Tape alone;   // not a loop, even if `tape` is one: mix() continues the note at the loop's start
    for (const Layer& layer : found->second.layers)
        layer.play(alone, 0, note, chance);
    tape.mix(alone.signal, at, fromDecibels(found->second.gain));
}

double Instruments::pitch(const std::string& word, double asked) {
    if (word == "x")
        return 0;
    // With 440 asked for, "x2" gives 880. With 0 asked for it gives 0, a hit like "x".
    if (word.starts_with("x"))
        return asked * readNumber(word.substr(1));
    const double frequency = frequencyOf(word);
    if (frequency == 0)
        throw std::runtime_error("\"" + word + "\" isn't a note");
    return frequency;
}

}
