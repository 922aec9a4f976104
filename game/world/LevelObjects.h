#pragma once

#include "engine/core/Lifetime.h"
#include "game/objects/StarSeed.h"

#include <memory>
#include <string>
#include <vector>

namespace Fluvo {

// Everything that lies in a level, in the order in which it was placed. Who remembers one of them does so
// with a LivePtr: it may go in any step.
class LevelObjects {
public:
    using Ducks = std::vector<Tessaro::LivePtr<StarSeed>>;   // null where one is gone

    InteractiveObject& add(std::unique_ptr<InteractiveObject> object);
    void remove(InteractiveObject& object);   // at once; the others forget it
    void clear();                             // the newest first
    void linkParents();                       // children keep their place in the world

    const std::vector<std::unique_ptr<InteractiveObject>>& all() const { return mObjects; }
    InteractiveObject* find(const std::string& name) const;   // the last of that name
    template <class Kind, class F> void forEach(F&& f) const {
        for (const auto& object : mObjects)
            if (auto* match = dynamic_cast<Kind*>(object.get()))
                f(*match);
    }

    const Ducks& ducks() const { return mDucks; }
    const Ducks& specialDucks() const { return mSpecialDucks; }   // mega, baby and travelling ones
    void setAllDucksFlag(bool accepts);                           // whether fluid reaches them
    void setDuckFlag(bool isFillVisible, int index = -1);         // -1: of all

    void update(float dt);   // one step; then what has asked for it goes

private:
    std::vector<std::unique_ptr<InteractiveObject>> mObjects;
    Ducks mDucks;
    Ducks mSpecialDucks;
};

}
