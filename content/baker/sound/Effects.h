#pragma once

#include "content/baker/sound/Instruments.h"

#include <memory>

namespace Baker {

// The effects of a file of recipes.
class Effects {
public:
    explicit Effects(const std::string& recipes);

    // One for each file that is baked: of those with several takes or notes "drop-1", "drop-2" ...
    struct Effect {
        std::string name;
        const Recipe* recipe;
        double asked;   // the note, or 0
    };
    const std::vector<Effect>& all() const { return mAll; }
    const Effect& find(const std::string& name) const;   // throws when there is none

    std::string ingredients(const Effect& effect) const { return effect.recipe->text + "\n" + mShared; }
    Signal cook(const Effect& effect) const;

private:
    std::vector<Recipe> mRecipes;
    std::vector<Effect> mAll;
    std::string mShared;   // the text of all instruments
    Instruments mInstruments;
};

}
