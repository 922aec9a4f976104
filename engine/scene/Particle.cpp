/*
 * Works out a particle's size from its age: from startSize to size during growTime, then constant,
 * then towards endSize from shrinkStart until the end of its life.
 */
#include "engine/scene/Particle.h"

#include "engine/core/Trigonometry.h"

namespace Tessaro {

Vector2 Particle::sizeNow() const {
    if (life == -1)
        return size;
    float age = totalLife - life;
    if (age < growTime) {
        float t = age / growTime;
        return lerp(startSize, size, growEased ? sine(t * kPi / 2) : t);
    }
    if (age < shrinkStart || shrinkStart >= totalLife)
        return size;
    float t = (age - shrinkStart) / (totalLife - shrinkStart);
    return lerp(size, endSize, shrinkEased ? 1 - cosine(t * kPi / 2) : t);
}

}
