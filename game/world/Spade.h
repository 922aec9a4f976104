#pragma once

#include "game/ground/Material.h"

#include "engine/core/Vector2.h"

namespace Fluvo {

using Tessaro::Vector2;

class LevelEffects;
class LevelSounds;
class Soil;

// Cuts the soil so that it can be seen and heard.
class Spade {
public:
    Spade(Soil& soil, LevelEffects& effects, LevelSounds& sounds)
        : mSoil(soil), mEffects(effects), mSounds(sounds) {}

    // Within `radius` of the stroke. Answers what was cut; several materials may be.
    MaterialSet dig(Vector2 from, Vector2 to, MaterialSet allowed, float radius);

private:
    Soil& mSoil;
    LevelEffects& mEffects;
    LevelSounds& mSounds;
};

}
