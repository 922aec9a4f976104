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
    // Creates the actor if the slot doesn't contain it. A new actor isn't loaded yet, and it replaces all
    // other actors of the slot, unless `others` is kKeepOthers.
    SharedPtr<SkeletonActor> getCharacter(const std::string& slot, const std::string& name,
                                          Others others = kRemoveOthers);
    bool unload(const std::string& slot);   // actors that are still used elsewhere continue to exist
    void unloadAll() { mSlots.clear(); }

private:
    std::map<std::string, std::map<std::string, SharedPtr<SkeletonActor>>> mSlots;
};

}
