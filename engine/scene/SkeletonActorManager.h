#pragma once

#include "engine/core/SharedPtr.h"

#include <map>
#include <string>

namespace Tessaro {

class SkeletonActor;

// Keeps actors from one screen to the next, so that they are loaded once. A slot, "main_character" or "map",
// holds actors by their names.
class SkeletonActorManager {
public:
    static SkeletonActorManager* getInstancePtr();

    enum Others { kRemoveOthers, kKeepOthers };
    // A new one is not loaded yet. Then the others of the slot go, unless they are to be kept.
    SharedPtr<SkeletonActor> getCharacter(const std::string& slot, const std::string& name,
                                          Others others = kRemoveOthers);
    bool unload(const std::string& slot);   // whoever still holds an actor keeps it
    void unloadAll() { mSlots.clear(); }

private:
    std::map<std::string, std::map<std::string, SharedPtr<SkeletonActor>>> mSlots;
};

}
