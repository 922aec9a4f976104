// sounds.recipes becomes a sound for each recipe: press.wav, or drop-1.wav, drop-2.wav... for a recipe with
// several takes or notes. content/sound.md explains the words.

#include "content/baker/sound/Effects.h"

#include "content/baker/Rules.h"
#include "content/baker/sound/Mix.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>

namespace Baker {

namespace {

// A "play" line is a small melody for an instrument. Any other line is a layer of its own, which
// gets the frequency asked for and a note of 0 seconds.
void playLayer(const std::string& text, Tape& tape, double asked, const Instruments& instruments,
               Chance& chance) {
    const Line line(text);
    if (line.words.at(0) != "play") {
        Layer(line).play(tape, 0, {asked, 0, 0}, chance);
        return;
    }
    const double step = line.number("step", .15), held = line.number("len", 1);
    // The words after "play" and the instrument's name are the steps. The bar has as many beats as
    // steps, so note times count steps: with a step of .2, "D5 - A5" plays D5 at 0 for .4 seconds
    // and A5 at .4 for .2, before "len" scales the lengths.
    const std::vector<std::string> steps(line.words.begin() + 2, line.words.end());
    Melody melody;
    melody.addBar(steps, 0, double(steps.size()));
    for (const Melody::Played& note : melody.notes())
        for (const std::string& pitch : note.pitches)
            instruments.play(line.words.at(1), tape, line.number("at", 0) + note.start * step,
                             {Instruments::pitch(pitch, asked), (note.end - note.start) * step * held,
                              note.decibels + line.number("gain", 0)},
                             chance);
}

// Cuts off the end if it is below -64 dB, and fades out the last 0.02 seconds of the rest.
void trim(Signal& signal) {
    // About .00063. The measure is absolute, so cook() sets the loudness before it calls trim().
    const double floor = fromDecibels(-64);
    while (!signal.empty() && std::abs(signal.back()) < floor)
        signal.pop_back();
    const std::size_t fade = std::min(signal.size(), std::size_t(.02 * kRate));
    for (std::size_t i = 0; i < fade; ++i)
        signal[signal.size() - 1 - i] *= float(i) / float(fade);
}

}

Effects::Effects(const std::string& recipes)
    : mRecipes(readRecipes(recipes, "effects")), mInstruments(recipes) {
    for (const Recipe& recipe : readRecipes(recipes, "instruments"))
        mShared += recipe.text + "\n";
    // Effects keep pointers into mRecipes, so that vector must not change once mAll is filled.
    // With "notes", each note makes a numbered effect and "takes" is ignored. With takes of 3
    // there are "-1" to "-3", and with neither a single effect without a number.
    for (const Recipe& recipe : mRecipes) {
        const std::vector<std::string> notes = split(recipe.head.text("notes"), ',');
        const int takes = notes.empty() ? int(recipe.head.number("takes", 0)) : int(notes.size());
        if (takes == 0)
            mAll.push_back({recipe.name(), &recipe, 0});
        for (int i = 0; i < takes; ++i)
            mAll.push_back({recipe.name() + "-" + std::to_string(i + 1), &recipe,
                            notes.empty() ? 0 : frequencyOf(notes[std::size_t(i)])});
    }
}

const Effects::Effect& Effects::find(const std::string& name) const {
    const auto found =
        std::find_if(mAll.begin(), mAll.end(), [&](const Effect& effect) { return effect.name == name; });
    if (found == mAll.end())
        throw std::runtime_error("no such sound: " + name);
    return *found;
}

Signal Effects::cook(const Effect& effect) const {
    const Recipe& recipe = *effect.recipe;
    // Takes of one recipe differ only in their names, so the name given to Chance is what can make
    // them sound different.
    Chance chance(effect.name);
    const bool isLoop = recipe.head.has("loop");
    Tape tape = isLoop ? Tape(recipe.head.number("loop", 0)) : Tape();
    for (const std::string& layer : recipe.layers)
        playLayer(layer, tape, effect.asked, mInstruments, chance);
    Signal& signal = tape.signal;
    const double room = recipe.head.number("room", .1);
    // The reverb is added to the dry sound, both sides into one channel: a room of .1 gives each
    // side a factor of .07.
    if (room > 0) {
        const Stereo heard = reverb(signal, signal, recipe.head.number("time", .8), isLoop);
        signal.resize(heard.left.size());
        for (std::size_t i = 0; i < signal.size(); ++i)
            signal[i] += float(.7 * room * (heard.left[i] + heard.right[i]));
    }
    level({&signal}, recipe.head.number("loud", -23), isLoop ? 0 : .2);
    // A loop must keep its length and its end, which continues at its start.
    if (!isLoop)
        trim(signal);
    return signal;
}

void bakeSounds(const Source& source, std::vector<Task>& tasks) {
    const auto effects = std::make_shared<Effects>(source.bytes);
    for (const Effects::Effect& effect : effects->all())
        tasks.push_back({source.folder() + effect.name, effects->ingredients(effect),
                         [path = source.folder() + effect.name + ".wav", &effect, effects] {
                             // `effect` is a reference into the vector inside `effects`. Each task
                             // holds the shared pointer, which keeps that vector alive until the
                             // last task is gone.
                             return std::vector<File>{{path, encodeWav(effects->cook(effect))}};
                         }});
}

}
