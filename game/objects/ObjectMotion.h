#pragma once

#include "game/objects/PathMotor.h"

namespace Fluvo {

// Keeps an object at the end of an arm that can turn around a point, between two angles.
struct Pin {
    Vector2 point;
    Vector2 arm;             // from the point to the object, at angle 0
    float angleOffset = 0;   // angle of the object while the arm is at angle 0
    float minimum = 0;
    float maximum = 0;

    void hold(Pose& pose, Vector2& velocity) const;
};

// Moves an object to the nearest point of a path.
void holdOnPath(const Path& path, Pose& pose, Vector2& velocity);

// Turns an object at constant speed, for ever or between two angles.
struct Rotor {
    float speed = 0;       // radians a second; 0: doesn't turn
    float factor = 1;      // 0 paused, -1 backwards
    float backwards = 1;   // factor of the speed while it turns backwards
    bool isLimited = false;
    float reference = 0;   // the object's angle at rest
    float reach = 0;       // how far it may turn from there, signed like the speed

    bool turn(float& angle, float dt) const;   // false: the object has reached a limit
};

}
