#pragma once

#include "engine/core/Lifetime.h"
#include "game/objects/StarSeed.h"

#include <memory>
#include <string>
#include <vector>

namespace Fluvo {

// All objects in a level, in the order in which they were placed. Keep a pointer to one of them in a LivePtr,
// since objects may be removed in any step.
class LevelObjects {
public:
    using Ducks = std::vector<Tessaro::LivePtr<StarSeed>>;   // null if the duck is gone

    InteractiveObject& add(std::unique_ptr<InteractiveObject> object);
    void remove(InteractiveObject& object);   // at once; other objects drop their pointers to it
    void clear();                             // the newest first
    void linkParents();                       // attaches objects to their parents, without moving them

    const std::vector<std::unique_ptr<InteractiveObject>>& all() const { return mObjects; }
    InteractiveObject* find(const std::string& name) const;   // the last one with this name
    template <class Kind, class F> void forEach(F&& f) const {
        for (const auto& object : mObjects)
            if (auto* match = dynamic_cast<Kind*>(object.get()))
                f(*match);
    }

    const Ducks& ducks() const { return mDucks; }
    const Ducks& specialDucks() const { return mSpecialDucks; }   // mega, baby and travelling ones
    void setAllDucksFlag(bool accepts);                           // whether fluid can fill them
    void setDuckFlag(bool isFillVisible, int index = -1);         // -1: all ducks

    void update(float dt);   // one step; then it removes objects that have asked for it

private:
    std::vector<std::unique_ptr<InteractiveObject>> mObjects;
    Ducks mDucks;
    Ducks mSpecialDucks;
};

}
