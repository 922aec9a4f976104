#pragma once

#include "engine/core/Vector2.h"

namespace Tessaro {

// A small picture that flies, turns, grows, shrinks and fades. Times are in seconds, angles in degrees.
// Speeds are per 1/60 second, whatever the frame rate is; only `velocity` is per second.
struct Particle {
    static constexpr float kRate = 60;

    Vector2 position;
    Vector2 previousPosition;   // position - previousPosition is the speed: set both at the start
    Vector2 velocity;
    Vector2 force;   // for the next step only
    Vector2 size = {1, 1};
    Vector2 startSize;
    Vector2 endSize;
    Vector2 drawOffset;   // turns with the particle
    float mass = 0;
    float inverseMass = 0;

    float life = -1;   // remaining time; -1: endless
    float totalLife = -1;
    float growTime = 0;      // time for growing from startSize to size
    float shrinkStart = 0;   // from this age on, the size changes to endSize until the particle dies
    bool growEased = false;
    bool shrinkEased = false;
    float fadeInTime = 0;
    float fadeOutTime = 0.1f;

    float angle = 0;
    float spin = 0;          // change of the angle per 1/60 second
    float forceFactor = 0;   // a force along the velocity, turned by forceAngle
    float forceAngle = 0;
    float colorFactor = 1;
    int textureIndex = 0;

    bool alive = false;
    bool flag = false;   // free for the code that spawned it

    // Sets `life` and `totalLife`, which must be equal at the start.
    void setLife(float seconds) { life = totalLife = seconds; }
    void launch(Vector2 from, Vector2 speed) {
        position = from;
        previousPosition = from - speed;
    }
    Vector2 sizeNow() const;
};

}
