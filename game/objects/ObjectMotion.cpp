/*
 * Corrects a pose and velocity so that an object stays on an arm, on a path or within a range of
 * angles. Pin and holdOnPath() move the position back and keep only the velocity that the
 * constraint allows. Rotor instead works out the next angle itself and reports when it has reached
 * an end.
 */
#include "game/objects/ObjectMotion.h"

#include "engine/core/Trigonometry.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

namespace {

Vector2 turned(Vector2 v, float angle) {
    const float s = Tessaro::sine(angle), c = Tessaro::cosine(angle);
    return {v.x * c - v.y * s, v.x * s + v.y * c};
}

float within180Degrees(float angle) { return std::remainder(angle, 2 * Tessaro::kPi); }

}

void Pin::hold(Pose& pose, Vector2& velocity) const {
    const Vector2 direction = pose.position - point;
    // The signed angle from the arm at rest to the object's present direction. The distance from
    // the point doesn't matter, because the arm's own length is restored below.
    const float swing = Tessaro::angleOf(dot(arm, direction), cross(arm, direction));
    const float angle = swing < minimum ? minimum : std::min(swing, maximum);
    const Vector2 held = turned(arm, angle);
    pose = {point + held, angleOffset + angle};

    const Vector2 outwards = held.normalized(), along(-outwards.y, outwards.x);
    const bool atLimit = angle == minimum || angle == maximum;
    // At a limit the object stops altogether. Elsewhere only the part of the velocity across the
    // arm is left.
    velocity = atLimit ? Vector2() : along * dot(velocity, along);
}

void holdOnPath(const Path& path, Pose& pose, Vector2& velocity) {
    const PathSpot spot = path.nearest(pose.position);
    if (spot.segment < 0)
        return;
    pose.position = spot.point;
    const bool atStart = spot.segment == 0 && spot.t == 0;
    const bool atEnd = spot.segment == path.segmentCount() - 1 && spot.t == 1;
    const Vector2 along = (path.end(spot.segment) - path.start(spot.segment)).normalized();
    velocity = atStart || atEnd ? Vector2() : along * dot(velocity, along);
}

bool Rotor::turn(float& angle, float dt) const {
    const float candidate = angle + speed * dt * factor * (factor < 0 ? backwards : 1);
    if (isLimited) {
        // Measured in the direction of the speed, so one test serves both signs. With speed -1,
        // reference 0 and reach -2, a candidate of -2.1 gives 2.1, which is over 2, so the angle
        // becomes -2. A negative value means that it ran backwards past the reference.
        const float turned = within180Degrees(candidate - reference) * (speed < 0 ? -1.0f : 1.0f);
        if (turned > std::fabs(reach) || turned < 0) {
            angle = turned < 0 ? reference : reference + reach;
            return false;
        }
    }
    angle = candidate;
    return true;
}

}
