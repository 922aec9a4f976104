/*
 * Finds the closest spot by trying the segments in order; the earlier one wins a tie, and a path
 * without segments gives segment -1.
 */
#include "game/objects/Path.h"

#include "engine/core/VectorTools.h"

namespace Fluvo {

PathSpot Path::nearest(Vector2 position) const {
    PathSpot best;
    float bestDistance = 1e9f;
    for (int i = 0; i < segmentCount(); ++i) {
        float t;
        const Vector2 point = Tessaro::VectorTools::closestPointOnSegment(start(i), end(i), position, t);
        const float distance = (point - position).lengthSquared();
        if (distance < bestDistance) {
            bestDistance = distance;
            best = {i, point, t};
        }
    }
    return best;
}

}
