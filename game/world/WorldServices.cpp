/*
 * Answers the questions of objects that need more than a lookup, and reports changed ducks. Wind
 * is traced through the objects first and the soil last, and the nearest obstacle is kept.
 */
#include "game/world/WorldServices.h"

#include "game/data/levels/ChallengeType.h"

namespace Fluvo {

// Other types of level may carry a challenge as well, but objects get the default value there.
ChallengeType WorldServices::challenge() const {
    return mLevel.start.type == kChallengeLevel ? mLevel.start.challenge : ChallengeType();
}

bool WorldServices::castWind(const InteractiveObject& asker, Vector2 from, Vector2 to, MaterialSet open,
                             float minimum, RayHit& hit) const {
    // The hit starts just beyond the target, so any obstacle on the way is nearer. Over a length
    // of 10 it starts at 10.01: a wall at 4 replaces it and gives true, while a free way gives
    // false with the point at the target.
    hit = {.distance = distance(from, to) + 0.01f, .point = to};
    AABB way(from, from);
    way.expandToInclude(to);
    for (const auto& object : mLevel.objects.all()) {
        // Wind passes its own source, the object that carries it, and ducks.
        const bool isTransparent = object.get() == &asker || object.get() == asker.getParent() ||
                                   object->getType() == ObjectType::Duck || object->letsWindThrough();
        // A cheap test of the boxes spares most objects the exact one.
        if (isTransparent || !way.intersects(object->shapes().bounds()))
            continue;
        RayHit candidate{.object = object.get()};
        if (object->shapes().raycast(from, to, object->wind().shape(), candidate.distance, candidate.point,
                                     candidate.normal) &&
            candidate.distance < hit.distance)
            hit = candidate;
    }
    // Empty cells are open whatever the caller passes. Soil replaces an object only if it is
    // nearer, and the hit then names no object.
    if (SoilHit wall; mLevel.ground.soil.raycast(from, to, open | only(kEmpty), minimum, wall) &&
                      wall.distance < hit.distance)
        hit = {.distance = wall.distance, .point = wall.point};
    return hit.distance <= distance(from, to);
}

void WorldServices::duckTransformed(StarSeed&) {
    // The kinds are counted anew before the listener hears of it, so that it can already ask for
    // the new ones.
    mChallenges.updateDuckKinds();
    if (mLevel.listener)
        mLevel.listener->duckKindsChanged();
}

}
