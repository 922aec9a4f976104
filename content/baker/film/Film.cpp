// Bakes the film x.mp4 from x.film (what happens when) and x.film.svg (the drawing). content/films.md
// explains how to write them.

#include "content/baker/Rules.h"
#include "content/baker/film/Drawing.h"
#include "content/baker/film/MovieFile.h"
#include "content/baker/film/Stage.h"
#include "content/baker/sound/Effects.h"

#include <algorithm>
#include <cmath>

namespace Baker {

namespace {

constexpr const char* kRecipes = "/Fluvo/Audio/sounds.recipes";

// Everything that a film is made from, read in the order of the fields: the friends come last,
// because the parsed script tells which ones are on stage. Things that share a friendPath share
// one Friend.
struct Ingredients {
    explicit Ingredients(const Source& source)
        : script(source.bytes),
          drawing(withOthers(source, source.neighbour(source.path.substr(source.folder().size()) + ".svg"))),
          effects(readFile(source.root + kRecipes)) {
        for (const StageThing& thing : script.things)
            if (!thing.friendPath.empty())
                friends.try_emplace(thing.friendPath,
                                    Source{source.root, thing.friendPath + ".friend.svg",
                                           readFile(source.root + "/" + thing.friendPath + ".friend.svg")});
    }

    // Joins the texts that decide how the film turns out, including the moves of its friends and
    // the recipes of the sounds it names. A file that is used for baking but left out here could
    // change without the film being baked again.
    std::string text(const Source& source) const {
        std::string all = source.bytes + drawing;
        for (const auto& [path, whose] : friends)
            all += whose.drawing + readFile(source.root + "/" + path + ".moves");
        for (const FilmScript::SoundCue& cue : script.sounds)
            all += effects.ingredients(effects.find(cue.name));
        return all;
    }

    FilmScript script;
    std::string drawing;
    Effects effects;
    std::map<std::string, Friend> friends;
};

// Adds a sound to the track, at the speed and volume of its cue. A loop is repeated until the cue ends it.
void mix(Signal& track, const Signal& sound, bool isLoop, double at, const FilmScript::SoundCue& cue) {
    constexpr double kFade = .03;
    // The second at which the sound stops: the end of its cue if there is one, otherwise never for
    // a loop, and after its last sample for other sounds. Double speed halves that time.
    const double last = cue.end >= 0 ? cue.end : isLoop ? 1e9 : at + double(sound.size()) / kRate / cue.speed;
    const double volume = fromDecibels(cue.gain);
    for (auto i = std::size_t(at * kRate); i < track.size() && double(i) < last * kRate; ++i) {
        // place is the position in the sound, usually between two samples: at speed 1.5, the third
        // sample after the start is at 4.5, halfway between samples 4 and 5.
        const double now = double(i) / kRate, place = (now - at) * kRate * cue.speed;
        const auto low = std::size_t(place);
        if (!isLoop && low + 1 >= sound.size())
            break;
        const double a = sound[low % sound.size()], b = sound[(low + 1) % sound.size()];
        // A sound with an end fades out over its last .03 seconds, so at .015 seconds before the
        // end it has half its volume. Loops also fade in.
        double fade = cue.end >= 0 ? std::min(1., (last - now) / kFade) : 1;
        if (isLoop)
            fade = std::min(fade, (now - at) / kFade);
        track[i] += float((a + (b - a) * (place - double(low))) * volume * fade);
    }
}

Signal soundOf(const FilmScript& script, const Effects& effects) {
    // After the film, the sound contains the repeated part twice more. The film's last notes fade away in the
    // first repeat, and the game loops the second one.
    const double round = script.seconds - script.repeatsFrom;
    // A film of 10 seconds that repeats from 4 has a round of 6 seconds, and so a track of 22.
    Signal track(std::size_t((script.seconds + 2 * round) * kRate));
    for (const FilmScript::SoundCue& cue : script.sounds) {
        const Effects::Effect& effect = effects.find(cue.name);
        const Signal sound = effects.cook(effect);
        for (const double time : cue.times)
            mix(track, sound, effect.recipe->head.has("loop"), time, cue);
    }
    constexpr auto kSeam = std::size_t(.08 * kRate);
    // Blends the end of the track into what comes just before the last round, so that a jump from
    // the end back to that point makes no click. In the example above, the last .08 seconds turn
    // into those before second 16.
    const auto from = std::size_t((script.seconds + round) * kRate);
    for (std::size_t i = 0; round > 0 && i < kSeam; ++i) {
        const float share = float(i) / float(kSeam);
        float& sample = track[track.size() - kSeam + i];
        sample += (track[from - kSeam + i] - sample) * share;
    }
    // Starting at .9 means that only louder tracks are changed: a peak of 1.8 halves all samples,
    // while a peak of .5 leaves them alone.
    float peak = .9f;
    for (const float sample : track)
        peak = std::max(peak, std::abs(sample));
    for (float& sample : track)
        sample *= .9f / peak;
    return track;
}

std::vector<File> bake(const Source& source) {
    Ingredients with(source);
    const FilmScript& script = with.script;
    Stage stage(script, with.drawing, std::move(with.friends));
    const MovieFormat format = {Stage::kWidth, Stage::kHeight, Stage::kPicturesASecond, script.seconds,
                                script.repeatsFrom};
    return {{source.path.substr(0, source.path.rfind('.')) + ".mp4",
             encodeMovie(
                 format, soundOf(script, with.effects),
                 [&stage](int number) { return stage.paint(double(number) / Stage::kPicturesASecond); },
                 stage.stride())}};
}

}

void bakeFilm(const Source& source, std::vector<Task>& tasks) {
    const std::string drawing = source.path.substr(source.folder().size()) + ".svg";
    // The ingredients are read right away, so a broken script already fails here. The task keeps
    // its own copy of the source, because it may run after this function has returned.
    tasks.push_back({source.path + " with " + drawing, Ingredients(source).text(source),
                     [source] { return bake(source); }});
}

}
