#pragma once

#include "content/baker/sound/Instruments.h"

#include <memory>

namespace Baker {

// The sound effects that a file of recipes describes.
class Effects {
public:
    explicit Effects(const std::string& recipes);

    // One for each baked file. A recipe with several takes or notes has several: "drop-1", "drop-2" ...
    struct Effect {
        std::string name;
        const Recipe* recipe;
        double asked;   // the frequency of the note that the recipe asks for, or 0
    };
    const std::vector<Effect>& all() const { return mAll; }
    const Effect& find(const std::string& name) const;   // throws if there is none

    std::string ingredients(const Effect& effect) const { return effect.recipe->text + "\n" + mShared; }
    Signal cook(const Effect& effect) const;

private:
    std::vector<Recipe> mRecipes;
    std::vector<Effect> mAll;
    std::string mShared;   // the text of all instruments
    Instruments mInstruments;
};

}
