/*
 * Hands out shared actors by slot and name from a single static manager, creating them on first
 * request.
 */
#include "engine/scene/SkeletonActorManager.h"

#include "engine/scene/CurveManager.h"
#include "engine/scene/SkeletonActor.h"

namespace Tessaro {

SkeletonActorManager* SkeletonActorManager::getInstancePtr() {
    CurveManager::getManager();   // created first, so it outlives the actors, which unload their curves
    static SkeletonActorManager sManager;
    return &sManager;
}

SharedPtr<SkeletonActor> SkeletonActorManager::getCharacter(const std::string& slot, const std::string& name,
                                                            Others others) {
    auto& actors = mSlots[slot];
    if (auto known = actors.find(name); known != actors.end())
        return known->second;
    // A known actor has been returned above, so asking for it again leaves the others in place,
    // even with kRemoveOthers.
    if (others == kRemoveOthers)
        actors.clear();
    return actors[name] = std::make_shared<SkeletonActor>();
}

bool SkeletonActorManager::unload(const std::string& slot) { return mSlots.erase(slot) != 0; }

}
