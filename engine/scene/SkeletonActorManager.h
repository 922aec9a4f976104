#pragma once

#include "engine/core/SharedPtr.h"

#include <map>
#include <string>

namespace Tessaro {

class SkeletonActor;

// Keeps actors while screens change, so that they are only loaded once. A slot, such as "main_character" or
// "map", contains actors by name.
class SkeletonActorManager {
public:
    static SkeletonActorManager* getInstancePtr();

    enum Others { kRemoveOthers, kKeepOthers };
    // If the actor is new, it isn't loaded yet, and the slot's other actors are removed, unless `others` is
    // kKeepOthers.
    SharedPtr<SkeletonActor> getCharacter(const std::string& slot, const std::string& name,
                                          Others others = kRemoveOthers);
    bool unload(const std::string& slot);   // actors that are still used elsewhere continue to exist
    void unloadAll() { mSlots.clear(); }

private:
    std::map<std::string, std::map<std::string, SharedPtr<SkeletonActor>>> mSlots;
};

}
