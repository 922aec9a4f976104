#pragma once

#include "engine/core/Vector2.h"

namespace Tessaro {

// A small picture that flies, turns, grows, shrinks and fades, as whoever spawned it has said. Times are
// seconds, angles degrees. Speeds are those of a sixtieth of a second, however many frames a screen shows.
struct Particle {
    static constexpr float kRate = 60;

    Vector2 position;
    Vector2 previousPosition;   // the way between the two is the speed: set both at birth
    Vector2 velocity;
    Vector2 force;   // of this step; cleared after it
    Vector2 size = {1, 1};
    Vector2 startSize;
    Vector2 endSize;
    Vector2 drawOffset;   // turns with the particle
    float mass = 0;
    float inverseMass = 0;

    float life = -1;   // what is left; -1 is immortal
    float totalLife = -1;
    float growTime = 0;      // from startSize to size
    float shrinkStart = 0;   // the age from which it goes to endSize, until death
    bool growEased = false;
    bool shrinkEased = false;
    float fadeInTime = 0;
    float fadeOutTime = 0.1f;

    float angle = 0;
    float spin = 0;          // a speed as well
    float forceFactor = 0;   // a force along the velocity, turned by forceAngle
    float forceAngle = 0;
    float colorFactor = 1;
    int textureIndex = 0;

    bool alive = false;
    bool flag = false;   // belongs to whoever spawned it

    // Both for the whole life, which the maker must not forget.
    void setLife(float seconds) { life = totalLife = seconds; }
    void launch(Vector2 from, Vector2 speed) {
        position = from;
        previousPosition = from - speed;
    }
    Vector2 sizeNow() const;
};

}
